import { withChanges } from '../../../infrastructure/utils/changes';
import { type Html, linesAsHtml } from '../../../infrastructure/utils/html';
import { compare, sum, toPennies } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { Contract } from '../../../services/reference/contract';
import { findExcess } from '../../../services/reference/estimates';
import type { Site } from '../../../services/reference/site';
import { findOrderProblems, type ProblemFacts, type ProblemField } from './order-problems';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-order';

export function calculateOrderNetTotal(order: PurchaseOrder): number {
  return toPennies(sum(order.lines.map(({ netTotal }) => netTotal)));
}

export function calculateOrderTotal(order: PurchaseOrder): number {
  return toPennies(sum(order.lines.map(({ grossTotal }) => grossTotal)));
}

/** Marks an order above the user's authorisation limit. A limit of 0 means no limit. */
export function checkOrderWithinLimit(order: PurchaseOrder, company: Company | undefined): PurchaseOrder {
  const limit = company?.purchaseOrderAuthLimit ?? 0;
  return withChanges(order, { _isOverLimit: limit > 0 && compare(calculateOrderTotal(order), limit) > 0 });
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

export function lineNeedsAttention(line: PurchaseOrderLine, company: Company): boolean {
  const { isTooDear, isTooMuch } = findExcess(line, company);
  return line._needsAttention || isTooDear || isTooMuch;
}

export function orderNeedsAttention(order: PurchaseOrder, company: Company): boolean {
  return order._isOverLimit || order.lines.some(line => lineNeedsAttention(line, company));
}

/** Tells the user why an order needs attention. */
export function explainOrderWarning(order: PurchaseOrder, facts: ProblemFacts): Html {
  const approval = facts.approvalsAvailable ? ' and will therefore need approval' : '';
  const reasons: Partial<Record<ProblemField, string>> = {
    Limit: 'this order exceeds your authorisation limit',
    Cost: `one or more lines exceeds the estimated price${approval}`,
    Quantity: `one or more lines exceeds the estimated quantity${approval}`,
    'Cost Items': 'one or more lines requires attention',
  };
  const found = findOrderProblems(order, facts).flatMap(({ field }) => reasons[field] ?? []);
  const intro = 'This Purchase Order needs attention because:';
  return linesAsHtml([intro, ...found.map(reason => `- ${reason}`)].join('\n'), 2);
}
