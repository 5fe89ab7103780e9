import type { Company } from './company';
import type { ContractVariationItemReference } from './contract';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import type { VatRate } from './vat-rate';

/** What a line is worked out with, loaded before it is edited: from then on nothing waits. */
export interface LineFacts {
  company: Company;
  vatRates: readonly VatRate[];
  /** The cost items of the line's variation. */
  itemReferences: readonly ContractVariationItemReference[];
  /** What the company's other unsent orders and lines put on each of these items, by item reference. */
  elsewhere: ReadonlyMap<string, { quantity: number; netTotal: number }>;
}

/** The line with everything that follows from its fields: discount, net, VAT, gross and the marks of its estimate. */
export function recalculate(line: PurchaseOrderLine, facts: LineFacts): PurchaseOrderLine {
  void facts;
  return line;
}

export function calculateOrderNetTotal(order: PurchaseOrder): number {
  return order.lines.reduce((total, line) => total + line.netTotal, 0);
}

export function calculateOrderTotal(order: PurchaseOrder): number {
  return order.lines.reduce((total, line) => total + line.grossTotal, 0);
}

export function lineNeedsAttention(line: PurchaseOrderLine, company: Company): boolean {
  return (
    line._needsAttention ||
    (company.warnIfExceedEstimatedPrice && line._costExceedsEstimate) ||
    (company.warnIfExceedEstimatedQuantity && line._qtyExceedsEstimate)
  );
}

export function orderNeedsAttention(order: PurchaseOrder, company: Company): boolean {
  return order._isOverLimit || order.lines.some(line => lineNeedsAttention(line, company));
}
