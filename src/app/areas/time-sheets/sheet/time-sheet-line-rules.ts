import { withChanges } from '../../../infrastructure/utils/changes';
import { toFiveDecimals } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { Employee } from '../../../services/reference/employee';
import { PaymentType, type TimeSheetLine } from './time-sheet';

/** What a line is worked out with, loaded before it is edited: from then on nothing waits. */
export interface LineFacts {
  company: Company;
  /** Who worked the hours, with the pay codes; null when no longer stored. */
  employee: Employee | null;
  /** The cost items of the line's variation. */
  itemReferences: readonly ContractVariationItemReference[];
  /** Those of them that hours may be booked to. */
  offeredItems: readonly ContractVariationItemReference[];
  /** What the company's other unsent lines put on each of these items, by item reference. */
  elsewhere: ReadonlyMap<string, ShareInItem>;
}

/** What is entered on a cost item and has not been sent yet. */
export interface ShareInItem {
  hours: number;
  total: number;
}

const none: ShareInItem = { hours: 0, total: 0 };

/** What the lines put on each item, on top of the shares given. */
export function sharesInItems(
  lines: readonly TimeSheetLine[],
  others: ReadonlyMap<string, ShareInItem>,
): ReadonlyMap<string, ShareInItem> {
  const shares = new Map(others);
  for (const { itemReference, hours, total } of lines) {
    if (itemReference === null) continue;
    const share = shares.get(itemReference) ?? none;
    shares.set(itemReference, { hours: share.hours + (hours ?? 0), total: share.total + (total ?? 0) });
  }
  return shares;
}

/** The line with its total and the marks of its budget. */
export function recalculate(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const total = calculateLineTotal(line);
  return withChanges(line, { total, ...checkBudget(line, total, facts) });
}

/** Payroll rounds half a penny up, so a deduction of 12.5 pence takes 12. */
export function calculateLineTotal({ hours, rate, paymentType }: TimeSheetLine): number {
  const sign = paymentType === PaymentType.deduction ? -1 : 1;
  return Math.round((hours ?? 0) * (rate ?? 0) * sign * 100) / 100 + 0; // never -0, which would be shown as such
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

/** Without an estimate, or with nothing known to be booked, there is nothing to exceed. */
function exceeds(estimate: number | null, previous: number | null, more: readonly (number | null)[]): boolean {
  if (!estimate || previous === null) return false;
  const booked = more.reduce<number>((sum, amount) => sum + (amount ?? 0), previous);
  return toFiveDecimals(booked - estimate) > 0;
}
