import { withChanges } from '../../../infrastructure/utils/changes';
import { formatDate } from '../../../infrastructure/utils/dates';
import { type Html, html } from '../../../infrastructure/utils/html';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { PurchaseOrderDocument, PurchaseOrderDocumentDetailLine } from '../orders/purchase-order-document';
import { Delivery, DeliveryLine, DeliveryNote } from './delivery';

/** A delivery against an order, of which nothing has come yet. */
export function deliveryFor(order: PurchaseOrderDocument, lines: readonly PurchaseOrderDocumentDetailLine[]): Delivery {
  const delivery = withChanges(new Delivery(), {
    companyUuid: order.companyUuid,
    purchaseOrderUuid: order.uuid,
    poNumber: order.poNumber,
    deliveryDate: formatDate(new Date(), "yyyy-MM-dd'T'HH:mm:ssZZZZZ"),
    supplierRef: order.supplierRef,
    supplierName: order.supplierName,
    siteReference: order.siteAddress || order.siteReference,
  });
  return withChanges(delivery, {
    deliveryNote: withChanges(new DeliveryNote(), { deliveryUuid: delivery.uuid }),
    details: linesFor(delivery, lines),
  });
}

export function linesFor({ uuid }: Delivery, lines: readonly PurchaseOrderDocumentDetailLine[]): DeliveryLine[] {
  return lines.map(line =>
    withChanges(new DeliveryLine(), {
      deliveryUuid: uuid,
      poId: line.id,
      poLineId: line.lineId,
      contractNumber: line.contractNumber,
      voNumber: line.voNumber,
      itemRef: line.itemRef,
      description: line.description,
      units: line.units,
      quantityOrdered: line.quantityOrdered,
      quantityDeliveredPreviously: line.quantityDeliveredPreviously,
      itemLineMode: line.itemLineMode ?? 0,
      itemPlantDuration: line.itemPlantDuration ?? 0,
      plantHireQuantity: line.plantHireQuantity ?? 0,
    }),
  );
}

/** Below 0 where more has come than was ordered. */
export function quantityOutstanding({
  quantityOrdered,
  quantityDeliveredPreviously,
}: Pick<DeliveryLine, 'quantityOrdered' | 'quantityDeliveredPreviously'>): number {
  return quantityOrdered - quantityDeliveredPreviously;
}

/** How what has come now compares with what was outstanding. An empty field is never as expected. */
export function quantityThisClass(line: DeliveryLine): 'as-expected' | 'under-delivered' | 'over-delivered' {
  const outstanding = quantityOutstanding(line);
  if (line.quantityDeliveredThis === outstanding) return 'as-expected';
  return outstanding > (line.quantityDeliveredThis ?? 0) ? 'under-delivered' : 'over-delivered';
}

export type Fill = 'zero' | 'missing';

/** The hire of plant is worked out from what the user enters. */
export function filled(line: DeliveryLine, fill: Fill): DeliveryLine {
  if (line.isPlantHire) return line;
  return withChanges(line, { quantityDeliveredThis: fill === 'zero' ? 0 : Math.max(quantityOutstanding(line), 0) });
}

/** Whether the user has entered a quantity; one that goes back counts as well. */
export function hasQuantity({ isPlantHire, itemHireStartQuantity, quantityDeliveredThis }: DeliveryLine): boolean {
  return !!(isPlantHire ? itemHireStartQuantity : quantityDeliveredThis);
}

/** Plant of which the user has said since when it is on hire, but not how much of it. */
export function lacksHireQuantity({ isPlantHire, itemHireStartDate, itemHireStartQuantity }: DeliveryLine): boolean {
  return isPlantHire && !!itemHireStartDate && !itemHireStartQuantity;
}

/** What keeps a delivery from being saved. */
export function findObstacle({ deliveryNumber, deliveryDate, details }: Delivery): Html | string | undefined {
  if (stringIsNullOrEmpty(deliveryNumber)) return html`<strong>Delivery Number</strong> is a required field.`;
  if (!deliveryDate) return html`<strong>Delivery Date</strong> is a required field.`;
  return details.some(isDelivered) ? undefined : 'Please check all tabs for errors.';
}

function isDelivered(line: DeliveryLine): boolean {
  return line.isPlantHire ? line.itemHireStartQuantity > 0 && !!line.itemHireStartDate : hasQuantity(line);
}
