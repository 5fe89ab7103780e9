import type { Company } from './company';
import type { PurchaseOrderLine } from './purchase-order';

/** What is wrong with a finished line: an error keeps it from being taken over, a warning is only told. */
export interface LineProblem {
  isError: boolean;
  text: string;
}

/** Estimates are guarded while the user is to be warned of budgets and nobody approves the order afterwards. */
export function findProblem(line: PurchaseOrderLine, company: Company, isGuarded: boolean): LineProblem | undefined {
  const error = (text: string) => ({ isError: true, text });
  const warning = (text: string) => ({ isError: false, text });
  const isTooDear = isGuarded && line._costExceedsEstimate && company.warnIfExceedEstimatedPrice;
  const isTooMuch = isGuarded && line._qtyExceedsEstimate && company.warnIfExceedEstimatedQuantity;

  if (!line.quantity) return error('Quantity is required and must be numeric');
  if (!line.price) return error('Unit Price is required and must be numeric');
  if (isTooDear && !company.actualCostsMayExceedEstimate)
    return error('Adding this Line would mean the cost exceeds the original estimate.');
  if (isTooMuch && !company.actualQuantityMayExceedEstimate)
    return error('Adding this line would mean the ordered quantity exceeds the original estimate.');
  if (isTooDear && isTooMuch) return warning('Both Price and Quantity exceed their estimated values');
  if (isTooDear) return warning('Price exceeds its estimated value');
  if (isTooMuch) return warning('Quantity exceeds its estimated value');
  return undefined;
}

type Colour = 'danger' | 'warning' | '';

export function getQtyClass(line: PurchaseOrderLine, company: Company, isGuarded: boolean): Colour {
  if (line.quantity <= 0) return 'danger';
  const isTooMuch = line._qtyExceedsEstimate && company.warnIfExceedEstimatedQuantity;
  return isTooMuch ? colourOfExcess(company.actualQuantityMayExceedEstimate, isGuarded) : '';
}

export function getTotalClass(line: PurchaseOrderLine, company: Company, isGuarded: boolean): Colour {
  const isTooDear = line._costExceedsEstimate && company.warnIfExceedEstimatedPrice;
  return isTooDear ? colourOfExcess(company.actualCostsMayExceedEstimate, isGuarded) : '';
}

function colourOfExcess(isAllowed: boolean, isGuarded: boolean): Colour {
  if (!isAllowed) return 'danger';
  return isGuarded ? 'warning' : '';
}
