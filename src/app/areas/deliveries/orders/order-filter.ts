import { OrderStatus } from '../../../infrastructure/enums/orders';
import type { PurchaseOrderDocument } from './purchase-order-document';

/** Which orders the list shows. The settings remember the choice. */
export const OrderFilter = {
  all: 'all',
  allCheck: 'allCheck',
  wait: 'wait',
  invoice: 'invoice',
  /** No longer offered, but still applied if it is stored in the settings. */
  done: 'done',
} as const;
export type OrderFilter = (typeof OrderFilter)[keyof typeof OrderFilter];

const { print, waitingDelivery, waitingInvoice, complete } = OrderStatus;
const anyStatus: readonly OrderStatus[] = [print, waitingDelivery, waitingInvoice, complete];
const statuses: Record<OrderFilter, readonly OrderStatus[]> = {
  all: anyStatus,
  allCheck: anyStatus,
  wait: [print, waitingDelivery],
  invoice: [waitingInvoice],
  done: [complete],
};

/** An order in a status that the app does not know is never listed. */
export function passes({ orderStatus, documentChecked }: PurchaseOrderDocument, filter: OrderFilter): boolean {
  return statuses[filter].includes(orderStatus!) && (filter !== OrderFilter.allCheck || documentChecked);
}

/** The text that a search looks in, in lower case like the search text. */
export function searchableTextOf(order: PurchaseOrderDocument): string {
  const { poNumber, siteReference, siteAddress, supplierName, supplierRef, internalRef, contractNumbers } = order;
  return [poNumber, siteReference, siteAddress, supplierName, supplierRef, internalRef, contractNumbers]
    .join('\n')
    .toLowerCase();
}
