import type { Company } from '../../../services/account/company';
import { excessColours, findExcess } from '../../../services/reference/estimates';
import type { PurchaseOrderLine } from './purchase-order';

/** A problem of a finished line. An error keeps it out of the order; a warning is only shown. */
interface LineProblem {
  isError: boolean;
  text: string;
}

export function findProblem(
  line: PurchaseOrderLine,
  company: Company,
  checksEstimates: boolean,
): LineProblem | undefined {
  const error = (text: string) => ({ isError: true, text });
  const warning = (text: string) => ({ isError: false, text });
  const { isTooDear, isTooMuch } = checksEstimates ? findExcess(line, company) : {};

  if (!line.quantity) return error('Quantity is required and must be numeric');
  if (!line.price) return error('Unit Price is required and must be numeric');
  if (line.netTotal < 0) return error('Discount cannot be more than 100 %');
  if (isTooDear && !company.actualCostsMayExceedEstimate)
    return error('Adding this Line would mean the cost exceeds the original estimate.');
  if (isTooMuch && !company.actualQuantityMayExceedEstimate)
    return error('Adding this line would mean the ordered quantity exceeds the original estimate.');
  if (isTooDear && isTooMuch) return warning('Both Price and Quantity exceed their estimated values');
  if (isTooDear) return warning('Price exceeds its estimated value');
  if (isTooMuch) return warning('Quantity exceeds its estimated value');
  return undefined;
}

interface FieldProblem {
  field: string;
  text: string;
  hint?: string;
}

/** Fields that are missing or wrong. Some are checked only once there is a cost item, which fills them in. */
export function findFieldProblems(line: PurchaseOrderLine): FieldProblem[] {
  const text = 'is required';
  const problems: FieldProblem[] = [];
  if (!line.itemReference) problems.push({ field: 'Item Reference', text });
  if (!line.unitOfMeasure) problems.push({ field: 'Unit of Measure', text });
  if (!(line.quantity > 0)) problems.push({ field: 'Quantity', text, hint: '(must be numeric)' });
  if (!line.itemReference) return problems;
  if (!line.dueDate) problems.push({ field: 'Due Date', text });
  if (line.vatCode === null) problems.push({ field: 'Vat Rate', text });
  if (priceInvalid(line)) problems.push({ field: 'Unit Price', text: 'must be greater than zero' });
  return problems;
}

/** A line without a cost item has no price yet. */
export function priceInvalid({ itemReference, price }: PurchaseOrderLine): boolean {
  return !!itemReference && price <= 0;
}

/** Whether "Done" is enabled for the line. VAT code 0 is a valid code. */
export function lineIsComplete({ itemReference, vatCode, quantity, price }: PurchaseOrderLine): boolean {
  return !!itemReference && vatCode !== null && quantity >= 0 && price >= 0;
}

export function getQtyClass(line: PurchaseOrderLine, company: Company, checksEstimates: boolean) {
  return line.quantity <= 0 ? 'danger' : excessColours(line, company, checksEstimates).quantity;
}

export function getTotalClass(line: PurchaseOrderLine, company: Company, checksEstimates: boolean) {
  return excessColours(line, company, checksEstimates).cost;
}

/** Puts the colours of exceeded estimates into words. */
export function estimateWarnings(line: PurchaseOrderLine, company: Company, checksEstimates: boolean) {
  const { cost, quantity } = excessColours(line, company, checksEstimates);
  return [
    { text: 'Cost Exceeds Estimate', color: cost },
    { text: 'Quantity Exceeds Estimate', color: quantity },
  ].filter(({ color }) => color);
}
