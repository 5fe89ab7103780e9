import type { Row } from '../../infrastructure/database/sql';
import { compare } from '../../infrastructure/utils/money';
import type { Company } from '../account/company';
import type { ContractVariationItemReference } from './contract';

/** What documents use of a cost item. For time sheets, the quantity is in hours. */
export interface Usage {
  readonly quantity: number;
  readonly cost: number;
}

/** Usage by item reference. */
export type UsageByItem = ReadonlyMap<string, Usage>;

const none: Usage = { quantity: 0, cost: 0 };

/** Reads the columns `itemReference`, `quantity` and `cost` of a query. */
export function readUsage(rows: readonly Row[]): UsageByItem {
  return new Map(
    rows.map(({ itemReference, quantity, cost }) => [
      String(itemReference),
      { quantity: Number(quantity), cost: Number(cost) },
    ]),
  );
}

/** Adds what the lines use of their cost items. */
export function addUsage<Line extends { readonly itemReference: string | null }>(
  usage: UsageByItem,
  lines: readonly Line[],
  usageOf: (line: Line) => Usage,
): UsageByItem {
  const sums = new Map(usage);
  for (const line of lines) {
    const { quantity, cost } = usageOf(line);
    const sum = sums.get(line.itemReference ?? '') ?? none;
    sums.set(line.itemReference ?? '', { quantity: sum.quantity + quantity, cost: sum.cost + cost });
  }
  return sums;
}

/** A document line, with flags that say whether it exceeds the estimate of its cost item. */
export interface EstimatedLine {
  readonly _costExceedsEstimate: boolean;
  readonly _qtyExceedsEstimate: boolean;
}

export const withinEstimates: EstimatedLine = { _costExceedsEstimate: false, _qtyExceedsEstimate: false };

/** Whether `used`, added to what the back office has booked, exceeds the estimate of a cost item. */
export function compareWithEstimate(
  item: ContractVariationItemReference,
  used: Usage,
  { budgetExcess }: Company,
): EstimatedLine {
  return {
    _costExceedsEstimate: exceeds(item.estimatedTotalCost, item.previousCost, used.cost + budgetExcess),
    _qtyExceedsEstimate: exceeds(item.estimatedTotalQuantity, item.previousQty, used.quantity),
  };
}

/** False if there is no estimate, or if it isn't known how much has been booked. */
function exceeds(estimate: number | null, booked: number | null, used: number): boolean {
  return !!estimate && booked !== null && compare(booked + used, estimate) > 0;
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
