import { withChanges } from '../../../infrastructure/utils/changes';
import { localMoment } from '../../../infrastructure/utils/dates';
import { type Html, html } from '../../../infrastructure/utils/html';
import { compare, withoutNoise } from '../../../infrastructure/utils/money';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { PurchaseOrderDocument, PurchaseOrderDocumentDetailLine } from '../orders/purchase-order-document';
import { Delivery, DeliveryLine, DeliveryNote } from './delivery';
import { calculateThisQty } from './hire-quantity';

/** A new delivery for an order, still without its lines. */
export function deliveryFor(order: PurchaseOrderDocument): Delivery {
  const delivery = withChanges(new Delivery(), {
    companyUuid: order.companyUuid,
    purchaseOrderUuid: order.uuid,
    poNumber: order.poNumber,
    deliveryDate: localMoment(new Date()),
    supplierRef: order.supplierRef,
    supplierName: order.supplierName,
    siteReference: order.siteAddress || order.siteReference,
  });
  return withChanges(delivery, { deliveryNote: withChanges(new DeliveryNote(), { deliveryUuid: delivery.uuid }) });
}

/**
 * The lines of a delivery, updated from those of its order. What the user has entered stays. A line that is no longer
 * on the order is removed, unless it has a quantity. If none is left, the delivery gets all lines of the order.
 */
export function linesFor(
  { uuid, details }: Delivery,
  linesOfOrder: readonly PurchaseOrderDocumentDetailLine[],
): DeliveryLine[] {
  const known = new Map(linesOfOrder.map(line => [line.lineId, line]));
  const renewed = details.flatMap(line => {
    const ordered = known.get(line.poLineId);
    if (ordered) return withOrdered(line, ordered);
    return hasQuantity(line) ? line : [];
  });
  if (renewed.length) return renewed;
  return linesOfOrder.map(ordered => withOrdered(withChanges(new DeliveryLine(), { deliveryUuid: uuid }), ordered));
}

/**
 * Plant hire and material have their quantities in different fields, so a line with a quantity keeps its type even if
 * the office has changed that of the order line.
 */
function withOrdered(line: DeliveryLine, ordered: PurchaseOrderDocumentDetailLine): DeliveryLine {
  const updated = withChanges(line, {
    poId: ordered.id,
    poLineId: ordered.lineId,
    contractNumber: ordered.contractNumber,
    voNumber: ordered.voNumber,
    itemRef: ordered.itemRef,
    description: ordered.description,
    units: ordered.units,
    quantityOrdered: ordered.quantityOrdered,
    quantityDeliveredPreviously: ordered.quantityDeliveredPreviously,
    itemLineMode: ordered.itemLineMode ?? 0,
    itemPlantDuration: ordered.itemPlantDuration ?? 0,
    plantHireQuantity: ordered.plantHireQuantity ?? 0,
  });
  if (updated.isPlantHire === line.isPlantHire || !hasQuantity(line)) return updated;
  const { itemLineMode, itemPlantDuration, plantHireQuantity } = line;
  return withChanges(updated, { itemLineMode, itemPlantDuration, plantHireQuantity });
}

/** Negative if more was delivered than ordered. */
export function quantityOutstanding({
  quantityOrdered,
  quantityDeliveredPreviously,
}: Pick<DeliveryLine, 'quantityOrdered' | 'quantityDeliveredPreviously'>): number {
  return withoutNoise(quantityOrdered - quantityDeliveredPreviously);
}

/** Compares the quantity delivered now with the outstanding one. An empty field is never as expected. */
export function quantityThisClass(line: DeliveryLine): 'as-expected' | 'under-delivered' | 'over-delivered' {
  const difference = compare(line.quantityDeliveredThis ?? 0, quantityOutstanding(line));
  if (difference === 0 && line.quantityDeliveredThis !== null) return 'as-expected';
  return difference < 0 ? 'under-delivered' : 'over-delivered';
}

/** Recalculates the hire to charge for plant. */
export function withHireUpToToday(delivery: Delivery): Delivery {
  const details = delivery.details.map(line => (line.isPlantHire ? calculateThisQty(line, false) : line));
  return withChanges(delivery, { details });
}

export type Fill = 'zero' | 'missing';

/** Leaves plant hire alone, since its quantity is calculated. */
export function filled(line: DeliveryLine, fill: Fill): DeliveryLine {
  if (line.isPlantHire) return line;
  return withChanges(line, { quantityDeliveredThis: fill === 'zero' ? 0 : Math.max(quantityOutstanding(line), 0) });
}

/** Whether the user has entered a quantity. A negative one, for returned goods, counts too. */
export function hasQuantity({ isPlantHire, itemHireStartQuantity, quantityDeliveredThis }: DeliveryLine): boolean {
  return !!(isPlantHire ? itemHireStartQuantity : quantityDeliveredThis);
}

/** Plant hire with a start date but without a quantity above 0. */
export function lacksHireQuantity({ isPlantHire, itemHireStartDate, itemHireStartQuantity }: DeliveryLine): boolean {
  return isPlantHire && !!itemHireStartDate && itemHireStartQuantity <= 0;
}

/** Why a delivery can't be saved, if so. */
export function findObstacle({ deliveryNumber, deliveryDate, details }: Delivery): Html | string | undefined {
  if (stringIsNullOrEmpty(deliveryNumber)) return html`<strong>Delivery Number</strong> is a required field.`;
  if (!deliveryDate) return html`<strong>Delivery Date</strong> is a required field.`;
  return details.some(isDelivered) ? undefined : 'Please check all tabs for errors.';
}

function isDelivered(line: DeliveryLine): boolean {
  return line.isPlantHire ? line.itemHireStartQuantity > 0 && !!line.itemHireStartDate : hasQuantity(line);
}
