import type { Company } from '../account/company';

/** A line of a document with the marks of what it does to the estimate of its cost item. */
export interface EstimatedLine {
  readonly _costExceedsEstimate: boolean;
  readonly _qtyExceedsEstimate: boolean;
}

/** The estimates that the line exceeds, as far as its company wants to know. */
export function findExcess(line: EstimatedLine, company: Company) {
  return {
    isTooDear: line._costExceedsEstimate && company.warnIfExceedEstimatedPrice,
    isTooMuch: line._qtyExceedsEstimate && company.warnIfExceedEstimatedQuantity,
  };
}

type Colour = 'danger' | 'warning' | '';

/** What the company forbids is a fault. What it allows is worth a warning while the line is guarded. */
export function excessColours(line: EstimatedLine, company: Company, isGuarded: boolean) {
  const { isTooDear, isTooMuch } = findExcess(line, company);
  const colourOf = (isAllowed: boolean): Colour => (isAllowed ? (isGuarded ? 'warning' : '') : 'danger');
  return {
    cost: isTooDear ? colourOf(company.actualCostsMayExceedEstimate) : '',
    quantity: isTooMuch ? colourOf(company.actualQuantityMayExceedEstimate) : '',
  } satisfies Record<string, Colour>;
}
