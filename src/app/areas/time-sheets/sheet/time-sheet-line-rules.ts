import { withChanges } from '../../../infrastructure/utils/changes';
import { roundTo } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { Employee } from '../../../services/reference/employee';
import {
  addUsage,
  compareWithEstimate,
  type EstimatedLine,
  type UsageByItem,
  withinEstimates,
} from '../../../services/reference/estimates';
import { PaymentType, type TimeSheetLine } from './time-sheet';

/** The data from which a line is calculated. Loaded before editing, so that all calculations are synchronous. */
export interface LineFacts {
  company: Company;
  /** Who worked the hours, with the pay codes; null when no longer stored. */
  employee: Employee | null;
  /** The cost items of the line's variation. */
  itemReferences: readonly ContractVariationItemReference[];
  /** Those of the `itemReferences` that hours may be booked to. */
  offeredItems: readonly ContractVariationItemReference[];
  /** Hours and totals of the company's other unsent lines, by item reference. */
  elsewhere: UsageByItem;
}

/** Adds the hours and totals of the lines. */
export function addHours(usage: UsageByItem, lines: readonly TimeSheetLine[]): UsageByItem {
  return addUsage(usage, lines, ({ hours, total }) => ({ quantity: hours ?? 0, cost: total ?? 0 }));
}

/** Recalculates the total of a line, and whether it exceeds its estimate. */
export function recalculate(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const totalled = withChanges(line, { total: calculateLineTotal(line) });
  return withChanges(totalled, checkEstimate(totalled, facts));
}

/** Payroll rounds half a penny up, so a deduction of 12.5 pence takes 12. */
export function calculateLineTotal({ hours, rate, paymentType }: TimeSheetLine): number {
  const sign = paymentType === PaymentType.deduction ? -1 : 1;
  return roundTo((hours ?? 0) * (rate ?? 0) * sign);
}

function checkEstimate(line: TimeSheetLine, facts: LineFacts): EstimatedLine {
  const item = facts.itemReferences.find(({ itemReference }) => itemReference === line.itemReference);
  if (!item || line.hours === null || line.rate === null) return withinEstimates;
  const { quantity, cost } = addHours(facts.elsewhere, [line]).get(item.itemReference)!;
  const used = {
    quantity: quantity + (item.purchaseInvoiceQty ?? 0),
    cost: cost + (item.actualCostPriceTotal ?? 0),
  };
  return compareWithEstimate(item, used, facts.company);
}
