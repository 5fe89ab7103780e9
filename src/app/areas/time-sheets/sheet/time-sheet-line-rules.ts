import { withChanges } from '../../../infrastructure/utils/changes';
import { compare, roundTo } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { Employee } from '../../../services/reference/employee';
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
  elsewhere: ReadonlyMap<string, UsageOfItem>;
}

/** Hours and total entered for a cost item but not sent yet. */
export interface UsageOfItem {
  hours: number;
  total: number;
}

const none: UsageOfItem = { hours: 0, total: 0 };

/** Adds up the hours and totals of the lines for each cost item, starting from the amounts in `others`. */
export function usageOfItems(
  lines: readonly TimeSheetLine[],
  others: ReadonlyMap<string, UsageOfItem>,
): ReadonlyMap<string, UsageOfItem> {
  const shares = new Map(others);
  for (const { itemReference, hours, total } of lines) {
    if (itemReference === null) continue;
    const share = shares.get(itemReference) ?? none;
    shares.set(itemReference, { hours: share.hours + (hours ?? 0), total: share.total + (total ?? 0) });
  }
  return shares;
}

/** Recalculates the total of a line, and whether it exceeds its estimate. */
export function recalculate(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const total = calculateLineTotal(line);
  return withChanges(line, { total, ...checkBudget(line, total, facts) });
}

/** Payroll rounds half a penny up, so a deduction of 12.5 pence takes 12. */
export function calculateLineTotal({ hours, rate, paymentType }: TimeSheetLine): number {
  const sign = paymentType === PaymentType.deduction ? -1 : 1;
  return roundTo((hours ?? 0) * (rate ?? 0) * sign);
}

type BudgetMarks = Pick<TimeSheetLine, '_costExceedsEstimate' | '_qtyExceedsEstimate'>;

function checkBudget(line: TimeSheetLine, total: number, facts: LineFacts): BudgetMarks {
  const item = facts.itemReferences.find(({ itemReference }) => itemReference === line.itemReference);
  if (!item || line.hours === null || line.rate === null)
    return { _costExceedsEstimate: false, _qtyExceedsEstimate: false };
  const others = facts.elsewhere.get(item.itemReference) ?? none;
  return {
    _costExceedsEstimate: exceeds(item.estimatedTotalCost, item.previousCost, [
      ...[item.actualCostPriceTotal, others.total],
      ...[facts.company.budgetExcess, total],
    ]),
    _qtyExceedsEstimate: exceeds(item.estimatedTotalQuantity, item.previousQty, [
      ...[item.purchaseInvoiceQty, others.hours],
      line.hours,
    ]),
  };
}

/** False if there is no estimate, or if it isn't known how much has been booked. */
function exceeds(estimate: number | null, previous: number | null, more: readonly (number | null)[]): boolean {
  if (!estimate || previous === null) return false;
  const booked = more.reduce<number>((sum, amount) => sum + (amount ?? 0), previous);
  return compare(booked, estimate) > 0;
}
