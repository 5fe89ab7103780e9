import type { Company } from '../account/company';

/** A document line, with flags that say whether it exceeds the estimate of its cost item. */
export interface EstimatedLine {
  readonly _costExceedsEstimate: boolean;
  readonly _qtyExceedsEstimate: boolean;
}

/** Which estimates the line exceeds, if the company wants warnings about them. */
export function findExcess(line: EstimatedLine, company: Company) {
  return {
    isTooDear: line._costExceedsEstimate && company.warnIfExceedEstimatedPrice,
    isTooMuch: line._qtyExceedsEstimate && company.warnIfExceedEstimatedQuantity,
  };
}

type Colour = 'danger' | 'warning' | '';

/** Red if the company forbids the excess. Otherwise orange, but only if budget warnings apply (`checksEstimates`). */
export function excessColours(line: EstimatedLine, company: Company, checksEstimates: boolean) {
  const { isTooDear, isTooMuch } = findExcess(line, company);
  const colourOf = (isAllowed: boolean): Colour => (isAllowed ? (checksEstimates ? 'warning' : '') : 'danger');
  return {
    cost: isTooDear ? colourOf(company.actualCostsMayExceedEstimate) : '',
    quantity: isTooMuch ? colourOf(company.actualQuantityMayExceedEstimate) : '',
  } satisfies Record<string, Colour>;
}
