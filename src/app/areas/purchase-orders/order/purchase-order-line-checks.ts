import type { Company } from '../../../services/account/company';
import { excessColours, findExcess } from '../../../services/reference/estimate-excess';
import type { PurchaseOrderLine } from './purchase-order';

/** What is wrong with a finished line: an error keeps it from being taken over, a warning is only told. */
export interface LineProblem {
  isError: boolean;
  text: string;
}

export function findProblem(line: PurchaseOrderLine, company: Company, isGuarded: boolean): LineProblem | undefined {
  const error = (text: string) => ({ isError: true, text });
  const warning = (text: string) => ({ isError: false, text });
  const { isTooDear, isTooMuch } = isGuarded ? findExcess(line, company) : {};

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

export interface FieldProblem {
  field: string;
  text: string;
  hint?: string;
}

/** What the user still has to fill in or put right. Most of it can wait until the line has a cost item, which brings it. */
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

/** Whether the line can be checked and taken over. VAT code 0 is a code like any other. */
export function lineIsComplete({ itemReference, vatCode, quantity, price }: PurchaseOrderLine): boolean {
  return !!itemReference && vatCode !== null && quantity >= 0 && price >= 0;
}

export function getQtyClass(line: PurchaseOrderLine, company: Company, isGuarded: boolean) {
  return line.quantity <= 0 ? 'danger' : excessColours(line, company, isGuarded).quantity;
}

export function getTotalClass(line: PurchaseOrderLine, company: Company, isGuarded: boolean) {
  return excessColours(line, company, isGuarded).cost;
}

/** What the colours of an exceeded estimate mean, in words. */
export function estimateWarnings(line: PurchaseOrderLine, company: Company, isGuarded: boolean) {
  const { cost, quantity } = excessColours(line, company, isGuarded);
  return [
    { text: 'Cost Exceeds Estimate', color: cost },
    { text: 'Quantity Exceeds Estimate', color: quantity },
  ].filter(({ color }) => color);
}
