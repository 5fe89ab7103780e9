import { withChanges } from '../../../infrastructure/utils/changes';
import { toFiveDecimals, toPennies } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { VatRate } from '../../../services/reference/vat-rate';
import type { PurchaseOrderLine } from './purchase-order';

/** What a line is worked out with, loaded before it is edited: from then on nothing waits. */
export interface LineFacts {
  company: Company;
  vatRates: readonly VatRate[];
  /** The cost items of the line's variation. */
  itemReferences: readonly ContractVariationItemReference[];
  /** What the company's other unsent orders and lines put on each of these items, by item reference. */
  elsewhere: ReadonlyMap<string, ShareInItem>;
}

/** What is ordered on a cost item beyond what the back office has booked on it. */
export interface ShareInItem {
  quantity: number;
  netTotal: number;
}

const none: ShareInItem = { quantity: 0, netTotal: 0 };

/** What the lines put on each item, on top of the shares given. */
export function sharesInItems(
  lines: readonly PurchaseOrderLine[],
  others: ReadonlyMap<string, ShareInItem>,
): ReadonlyMap<string, ShareInItem> {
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

/** The line with everything that follows from its fields: discount, net, VAT, gross and the marks of its estimate. */
export function recalculate(line: PurchaseOrderLine, facts: LineFacts): PurchaseOrderLine {
  return withTotals(withChanges(line, { discount: calculateLineDiscount(line, facts.company) }), facts);
}

/** As `recalculate`, for a discount that stands as it is. */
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

/** Of the full price, whichever way the discount was given. */
export function calculateLineDiscountPercent({ quantity, price, discount }: PurchaseOrderLine): number {
  const fullPrice = quantity * price;
  return fullPrice ? toFiveDecimals((discount / fullPrice) * 100) : 0;
}

/** 0 for a code that is not stored. */
export function getLineTaxPercent({ vatCode }: PurchaseOrderLine, vatRates: readonly VatRate[]): number {
  return vatRates.find(rate => rate.vatCode === vatCode)?.vatRatePercentage ?? 0;
}

/** The cost item that a line is for, if it names one that its variation has. */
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

/** Of a line that exceeds no estimate. */
export const unmarked = {
  _costExceedsEstimate: false,
  _qtyExceedsEstimate: false,
} satisfies Partial<PurchaseOrderLine>;

/** Compares the line's item with its estimate. A line without an item exceeds none; one whose item is unknown keeps its marks. */
export function checkIfLineExceedsEstimate(line: PurchaseOrderLine, facts: LineFacts): Partial<PurchaseOrderLine> {
  if (!line.itemReference) return unmarked;
  const item = itemOf(line, facts.itemReferences);
  if (!item) return {};
  const { quantity, netTotal } = sharesInItems([line], facts.elsewhere).get(line.itemReference)!;
  return {
    _costExceedsEstimate: exceeds(item.estimatedTotalCost, item.previousCost, netTotal + facts.company.budgetExcess),
    _qtyExceedsEstimate: exceeds(item.estimatedTotalQuantity, item.previousQty, quantity),
  };
}

/** Without an estimate, or with nothing known to be booked, there is nothing to exceed. */
function exceeds(estimate: number | null, previous: number | null, ordered: number): boolean {
  return !!estimate && previous !== null && toFiveDecimals(previous + ordered - estimate) > 0;
}
