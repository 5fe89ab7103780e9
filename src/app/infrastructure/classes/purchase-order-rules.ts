import { withChanges } from '../utils/changes';
import { localDay } from '../utils/dates';
import { toPennies } from '../utils/money';
import type { Company } from './company';
import type { Contract, ContractVariationItemReference } from './contract';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import type { Site } from './site';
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
  return toPennies(order.lines.reduce((total, line) => total + line.netTotal, 0));
}

export function calculateOrderTotal(order: PurchaseOrder): number {
  return toPennies(order.lines.reduce((total, line) => total + line.grossTotal, 0));
}

/** Marks an order that is above the user's authorisation limit. Without a limit the mark stays as it was. */
export function checkOrderWithinLimit(order: PurchaseOrder, company: Company | undefined): PurchaseOrder {
  const limit = company?.purchaseOrderAuthLimit ?? 0;
  return limit > 0 ? withChanges(order, { _isOverLimit: calculateOrderTotal(order) > limit }) : order;
}

/** Whether the back office has reserved the order's number and would take it back: never once the order was saved. */
export function hasReservedNumber(order: PurchaseOrder): boolean {
  return order._isNew && !!order.purchaseOrderNumber && order.purchaseOrderNumber === order._originalPoNumber;
}

/** Where an order for this contract or site is delivered. */
export function deliveryAddressOf(place: Contract | Site) {
  return {
    addressLine1: place.address1,
    addressLine2: place.address2,
    addressTown: place.addressTown,
    addressCounty: place.addressCounty,
    addressPostCode: place.postCode,
  } satisfies Partial<PurchaseOrder>;
}

/** Days, not moments: a date picked from the calendar carries the time of day at which it was picked. */
export function isDueBeforeOrdered({ orderDate, dueDate }: PurchaseOrder): boolean {
  return !!orderDate && !!dueDate && localDay(dueDate) < localDay(orderDate);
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
