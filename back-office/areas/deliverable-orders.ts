import { LineMode, OrderStatus } from '../../src/app/infrastructure/enums/orders.ts';
import type { Books } from '../books.ts';
import type { CompanyParameters } from './companies.ts';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-orders.ts';

/** Orders as needed to record deliveries: with the quantities delivered so far, but no prices. */
export function deliverableOrders({ purchaseOrders, suppliers }: Books, { lineTypes }: CompanyParameters): object[] {
  const names = new Map(suppliers.map(({ accountReference, name }) => [accountReference, name]));
  const modes = new Map(lineTypes.map(({ lineRef, lineMode }) => [lineRef, lineMode]));
  return purchaseOrders.map(order => ({
    poNumber: order.poNumber,
    poDate: order.poDate,
    headerDueDate: order.headerDueDate,
    internalRef: order.internalRef,
    supplierRef: order.supplierRef,
    supplierName: names.get(order.supplierRef) ?? '',
    transactionType: 'P/ORDER',
    siteAddress: addressOf(order),
    siteReference: order.siteReference,
    orderStatus: statusOf(order),
    documentChecked: order.documentChecked,
    details: order.details.map(line => ({
      id: order.id,
      lineId: line.id,
      contractNumber: line.contractNumber,
      voNumber: line.voNumber,
      itemRef: line.itemRef,
      description: line.description,
      units: line.units,
      quantityOrdered: line.quantityOrdered,
      quantityDeliveredPreviously: line.quantityDelivered ?? 0,
      quantityDeliveredThis: 0,
      itemDueDate: line.itemDueDate,
      itemLineMode: modes.get(line.itemLineType) ?? LineMode.notAssigned,
      itemPlantDuration: line.itemPlantDuration,
      plantHireQuantity: line.plantHireQuantity,
    })),
  }));
}

function addressOf({ siteAddress1, siteAddress2, siteTown, siteCounty, sitePostcode }: PurchaseOrder): string {
  return [siteAddress1, siteAddress2, siteTown, siteCounty, sitePostcode].filter(part => part).join(', ');
}

function statusOf({ isInvoiced, documentChecked, details }: PurchaseOrder): OrderStatus {
  if (isInvoiced) return OrderStatus.complete;
  if (details.length && details.every(isDelivered)) return OrderStatus.waitingInvoice;
  return documentChecked ? OrderStatus.waitingDelivery : OrderStatus.print;
}

function isDelivered({ quantityOrdered, quantityDelivered = 0 }: PurchaseOrderLine): boolean {
  return quantityDelivered >= quantityOrdered;
}
