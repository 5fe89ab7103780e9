import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import type { Books } from '../books.ts';
import { daysFromToday, midnight } from '../dates.ts';
import { type Area, message, Refusal } from '../message.ts';
import { add } from '../money.ts';
import {
  checkDeliverySubmission,
  deliverySubmissionFields,
  isHired,
  type SubmittedDelivery,
  type SubmittedDeliveryLine,
} from './delivery-submission.ts';
import { noDate, type PlantOnHire } from './plant-on-hire.ts';
import type { PurchaseOrderLine } from './purchase-orders.ts';

export const deliveriesArea: Area = {
  /** Accepts all deliveries or none. */
  [Endpoint.sendDeliveryOutbox]: message(
    deliverySubmissionFields,
    ({ body: { companyId, deliveries }, device, office }) => {
      const books = office.booksFor(device.user, companyId);
      const accept = deliveries.map(delivery =>
        delivery._isOffHirePlant ? takeOffHire(delivery, books) : deliver(delivery, books),
      );
      for (const write of accept) write();
      books.deliveries.push(...deliveries);
      return { statusMessage: '' };
    },
    checkDeliverySubmission,
  ),
};

/** Refuses unknown orders and lines. The returned function stores the delivery and can't fail. */
function deliver(delivery: SubmittedDelivery, books: Books): () => void {
  const order = books.purchaseOrders.find(({ poNumber }) => poNumber === delivery.poNumber);
  if (!order) throw new Refusal(`Purchase Order ${delivery.poNumber} does not exist`);
  const lines = delivery.details.map(line => ({
    line,
    ordered: known(
      order.details.find(({ id }) => String(id) === line.poLineId),
      line,
    ),
  }));
  return () => {
    for (const { line, ordered } of lines) {
      ordered.quantityDelivered = add(ordered.quantityDelivered, line.quantityDeliveredThis);
    }
    const plant = lines.filter(({ line }) => isHired(line) && line.itemHireStartQuantity > 0);
    if (plant.length) books.plantOnHire.push(plantOf(delivery, plant, books));
  };
}

function plantOf(
  delivery: SubmittedDelivery,
  lines: readonly { line: SubmittedDeliveryLine; ordered: PurchaseOrderLine }[],
  books: Books,
): PlantOnHire {
  const id = ++books.lastPlantId;
  const { poNumber, deliveryNumber, internalRef, supplierRef, supplierName, deliveryNote } = delivery;
  return {
    ...{ id, poNumber, deliveryNumber, internalRef, supplierRef, supplierName },
    deliveryDate: midnight(delivery.deliveryDate),
    postedDate: midnight(daysFromToday(0)),
    transactionType: delivery.transactionType,
    siteReference: delivery.siteReference,
    queryFlag: delivery.queryFlag === 1,
    purchaseDeliveryRowVersion: 1,
    ...(deliveryNote?.note && { deliveryNote: { note: deliveryNote.note, queryFlag: deliveryNote.queryFlag } }),
    details: lines.map(({ line, ordered }, i) => ({
      id: id * 100 + i,
      poId: Number(line.poId),
      poLineId: ordered.id,
      contractNumber: ordered.contractNumber,
      voNumber: ordered.voNumber,
      itemRef: ordered.itemRef,
      description: ordered.description,
      units: ordered.units,
      quantityOrdered: ordered.quantityOrdered,
      quantityDeliveredPreviously: ordered.quantityDelivered ?? 0,
      quantityDeliveredThis: 0,
      itemLineMode: line.itemLineMode,
      itemPlantDuration: line.itemPlantDuration,
      plantHireQuantity: ordered.plantHireQuantity,
      itemHireStartDate: midnight(line.itemHireStartDate),
      itemHireStartReference: line.itemHireStartReference,
      itemHireStartQuantity: line.itemHireStartQuantity,
      itemHireEndQuantity: 0,
      itemHireEndReference: '',
      itemHireEndDate: noDate,
      purchaseDeliveryDetailRowVersion: 1,
    })),
  };
}

/** Like `deliver`, for plant that goes back. */
function takeOffHire(delivery: SubmittedDelivery, books: Books): () => void {
  const plant = books.plantOnHire.find(({ id }) => String(id) === delivery.id);
  if (!plant) throw new Refusal(`The plant of delivery ${delivery.deliveryNumber} is no longer on hire`);
  const lines = delivery.details.map(line => ({
    line,
    hired: known(
      plant.details.find(({ id }) => String(id) === line.id),
      line,
    ),
  }));
  const order = books.purchaseOrders.find(({ poNumber }) => poNumber === plant.poNumber);
  return () => {
    plant.purchaseDeliveryRowVersion++;
    for (const { line, hired } of lines) {
      const ordered = order?.details.find(({ id }) => id === hired.poLineId);
      if (ordered) ordered.quantityDelivered = add(ordered.quantityDelivered, line.quantityDeliveredThis);
      hired.purchaseDeliveryDetailRowVersion++;
      hired.itemHireStartQuantity = Math.max(add(hired.itemHireStartQuantity, -line.itemHireEndQuantity), 0);
    }
    plant.details = plant.details.filter(({ itemHireStartQuantity }) => itemHireStartQuantity > 0);
    const place = books.plantOnHire.indexOf(plant); // -1 if the same request has already returned all of it
    if (!plant.details.length && place >= 0) books.plantOnHire.splice(place, 1);
  };
}

function known<T>(found: T | undefined, { description, poLineId }: SubmittedDeliveryLine): T {
  if (!found) throw new Refusal(`${description || `Line ${poLineId}`} is not on the order`);
  return found;
}
