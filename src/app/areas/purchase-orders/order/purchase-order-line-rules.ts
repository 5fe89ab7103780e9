import { withChanges } from '../../../infrastructure/utils/changes';
import { toFiveDecimals, toPennies } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { VatRate } from '../../../services/reference/vat-rate';
import type { PurchaseOrderLine } from './purchase-order';

/** The data from which a line is calculated. Loaded before editing, so that all calculations are synchronous. */
export interface LineFacts {
  company: Company;
  vatRates: readonly VatRate[];
  /** The cost items of the line's variation. */
  itemReferences: readonly ContractVariationItemReference[];
  /** What the company's other unsent lines order of each cost item, by item reference. */
  elsewhere: ReadonlyMap<string, UsageOfItem>;
}

/** What is ordered of a cost item, beyond what the back office already has. */
export interface UsageOfItem {
  quantity: number;
  netTotal: number;
}

const none: UsageOfItem = { quantity: 0, netTotal: 0 };

/** Adds up what the lines order of each cost item, starting from the amounts in `others`. */
export function usageOfItems(
  lines: readonly PurchaseOrderLine[],
  others: ReadonlyMap<string, UsageOfItem>,
): ReadonlyMap<string, UsageOfItem> {
  const shares = new Map(others);
  for (const { itemReference, quantity, netTotal, serverQty, serverNetTotal } of lines) {
    const share = shares.get(itemReference) ?? none;
    shares.set(itemReference, {
      quantity: share.quantity + quantity - serverQty,
      netTotal: share.netTotal + netTotal - serverNetTotal,
    });
  }
  return shares;
}

/** Recalculates the discount, totals and VAT of a line, and whether it exceeds its estimate. */
export function recalculate(line: PurchaseOrderLine, facts: LineFacts): PurchaseOrderLine {
  return withTotals(withChanges(line, { discount: calculateLineDiscount(line, facts.company) }), facts);
}

/** Like `recalculate`, but keeps the discount. */
export function withTotals(line: PurchaseOrderLine, facts: LineFacts): PurchaseOrderLine {
  const netTotal = calculateLineNetTotal(line);
  const vatAmount = toPennies(netTotal * (getLineTaxPercent(line, facts.vatRates) / 100));
  const totalled = withChanges(line, { netTotal, vatAmount, grossTotal: toPennies(netTotal + vatAmount) });
  return withChanges(totalled, { ...checkIfLineExceedsEstimate(totalled, facts), _needsAttention: false });
}

export function calculateLineNetTotal({ quantity, price, discount }: PurchaseOrderLine): number {
  return toPennies(quantity * price - discount);
}

function calculateLineDiscount(line: PurchaseOrderLine, { useLineTotalPODiscounts }: Company): number {
  const { quantity, price, discountPercent, unitDiscount } = line;
  return toPennies(useLineTotalPODiscounts ? (quantity * price * discountPercent) / 100 : unitDiscount * quantity);
}

/** The discount as a percentage of the price before discount. */
export function calculateLineDiscountPercent({ quantity, price, discount }: PurchaseOrderLine): number {
  const fullPrice = quantity * price;
  return fullPrice ? toFiveDecimals((discount / fullPrice) * 100) : 0;
}

/** 0 for a code that is not stored. */
export function getLineTaxPercent({ vatCode }: PurchaseOrderLine, vatRates: readonly VatRate[]): number {
  return vatRates.find(rate => rate.vatCode === vatCode)?.vatRatePercentage ?? 0;
}

/** The line's cost item, if it has one and `itemReferences` contains it. */
export function itemOf(
  { itemReference }: Pick<PurchaseOrderLine, 'itemReference'>,
  itemReferences: readonly ContractVariationItemReference[],
): ContractVariationItemReference | undefined {
  return itemReference ? itemReferences.find(item => item.itemReference === itemReference) : undefined;
}

/** The line's own description, else that of its cost item. */
export function getLineDescription(
  line: Pick<PurchaseOrderLine, 'description' | 'itemReference'>,
  itemReferences: readonly ContractVariationItemReference[],
): string {
  return line.description || (itemOf(line, itemReferences)?.description ?? '(none)');
}

/** The marks of a line that exceeds no estimate. */
export const unmarked = {
  _costExceedsEstimate: false,
  _qtyExceedsEstimate: false,
} satisfies Partial<PurchaseOrderLine>;

/** Compares a line with the estimate of its cost item. If the item is unknown, the line keeps its marks. */
export function checkIfLineExceedsEstimate(line: PurchaseOrderLine, facts: LineFacts): Partial<PurchaseOrderLine> {
  if (!line.itemReference) return unmarked;
  const item = itemOf(line, facts.itemReferences);
  if (!item) return {};
  const { quantity, netTotal } = usageOfItems([line], facts.elsewhere).get(line.itemReference)!;
  return {
    _costExceedsEstimate: exceeds(item.estimatedTotalCost, item.previousCost, netTotal + facts.company.budgetExcess),
    _qtyExceedsEstimate: exceeds(item.estimatedTotalQuantity, item.previousQty, quantity),
  };
}

/** False if there is no estimate, or if it isn't known how much has been booked. */
function exceeds(estimate: number | null, previous: number | null, ordered: number): boolean {
  return !!estimate && previous !== null && toFiveDecimals(previous + ordered - estimate) > 0;
}
