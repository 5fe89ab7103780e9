import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { withChanges } from '../../../infrastructure/utils/changes';
import { localDay } from '../../../infrastructure/utils/dates';
import { type Html, linesAsHtml } from '../../../infrastructure/utils/html';
import { toPennies } from '../../../infrastructure/utils/money';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Company } from '../../../services/account/company';
import type { Contract } from '../../../services/reference/contract';
import { findExcess } from '../../../services/reference/estimate-excess';
import type { Site } from '../../../services/reference/site';
import type { Supplier } from '../../../services/reference/supplier';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-order';

export function calculateOrderNetTotal(order: PurchaseOrder): number {
  return toPennies(order.lines.reduce((total, line) => total + line.netTotal, 0));
}

export function calculateOrderTotal(order: PurchaseOrder): number {
  return toPennies(order.lines.reduce((total, line) => total + line.grossTotal, 0));
}

/** Marks an order above the user's authorisation limit. A limit of 0 means no limit. */
export function checkOrderWithinLimit(order: PurchaseOrder, company: Company | undefined): PurchaseOrder {
  const limit = company?.purchaseOrderAuthLimit ?? 0;
  return withChanges(order, { _isOverLimit: limit > 0 && calculateOrderTotal(order) > limit });
}

/** Whether the order still has the number reserved for it, which can be released until the order is saved. */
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
  const { isTooDear, isTooMuch } = findExcess(line, company);
  return line._needsAttention || isTooDear || isTooMuch;
}

export function orderNeedsAttention(order: PurchaseOrder, company: Company): boolean {
  return order._isOverLimit || order.lines.some(line => lineNeedsAttention(line, company));
}

/** An order without an address of its own is sent to that of its supplier. */
export function lacksEmailAddress(
  { _emailRequested, emailAddress }: PurchaseOrder,
  supplier: Supplier | null,
): boolean {
  return _emailRequested && !emailAddress && stringIsNullOrEmpty(supplier?.emailAddress);
}

/** Whether the order can be saved. `findGaps` tells what it still needs before it can be sent. */
export function orderIsValid(order: PurchaseOrder, company: Company, supplier: Supplier | null): boolean {
  return (
    !isDueBeforeOrdered(order) &&
    !lacksEmailAddress(order, supplier) &&
    (!company.internalRefRequired || !!order.internalReference) &&
    !!order.supplierId &&
    order.lines.length > 0 &&
    !order.lines.some(line => line._needsAttention)
  );
}

/** Companies that check their orders only e-mail the checked ones. */
export function emailLacksCheck({ _emailRequested, checkedStatus }: PurchaseOrder, company: Company): boolean {
  const checks =
    company.checkingPurchaseOrdersAllowed && company.defaultPurchaseOrderCheckedStatus !== DefaultCheckedStatus.unused;
  return checks && _emailRequested && !checkedStatus;
}

/** What a saved order still lacks before it can be sent. */
export function findGaps(order: PurchaseOrder, company: Company): string[] {
  const gaps: string[] = [];
  if (!order.purchaseOrderNumber) gaps.push("You'll need to assign a Purchase Order Number before you can send it.");
  if (emailLacksCheck(order, company))
    gaps.push('The Purchase Order must be marked as Checked in order to be sent via email');
  return gaps;
}

/** Tells the user why an order needs attention. */
export function explainOrderWarning(order: PurchaseOrder, company: Company, approvalsAvailable: boolean): Html {
  const has = (mark: '_costExceedsEstimate' | '_qtyExceedsEstimate' | '_needsAttention') =>
    order.lines.some(line => line[mark]);
  const approval = approvalsAvailable ? ' and will therefore need approval' : '';
  const reasons = [
    order._isOverLimit && 'this order exceeds your authorisation limit',
    company.warnIfExceedEstimatedPrice &&
      has('_costExceedsEstimate') &&
      `one or more lines exceeds the estimated price${approval}`,
    company.warnIfExceedEstimatedQuantity &&
      has('_qtyExceedsEstimate') &&
      `one or more lines exceeds the estimated quantity${approval}`,
    has('_needsAttention') && 'one or more lines requires attention',
  ].filter(reason => reason !== false);
  const intro = 'This Purchase Order needs attention because:';
  return linesAsHtml([intro, ...reasons.map(reason => `- ${reason}`)].join('\n'), 2);
}
