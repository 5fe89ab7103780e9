import { PhotoType } from '../../src/app/infrastructure/enums/documents.ts';
import { LineMode, PurchaseOrderPlantDuration } from '../../src/app/infrastructure/enums/orders.ts';
import { type BodyOf, day, either, exactly, flag, listOf, number, objectOf, oneOf, orNull, text } from '../body.ts';
import { type Question, trueKeys } from '../message.ts';
import { photoFields } from './purchase-order-submission.ts';

export const noDate = '0001-01-01T00:00:00.000Z';
const dayOrNone = either(day, exactly(noDate));

const lineFields = {
  uuid: text,
  id: orNull(text),
  deliveryUuid: text,
  poId: text,
  poLineId: text,
  contractNumber: text,
  voNumber: orNull(number),
  itemRef: text,
  description: text,
  units: text,
  quantityOrdered: number,
  quantityDeliveredPreviously: number,
  quantityDeliveredThis: number,
  itemLineMode: oneOf(LineMode),
  itemPlantDuration: oneOf(PurchaseOrderPlantDuration),
  plantHireQuantity: number,
  itemHireStartDate: dayOrNone,
  itemHireStartReference: text,
  itemHireStartQuantity: number,
  itemHireEndDate: dayOrNone,
  itemHireEndQuantity: number,
  itemHireEndReference: text,
  purchaseDeliveryDetailRowVersion: number,
};

const deliveryFields = {
  uuid: text,
  companyUuid: text,
  id: text,
  purchaseOrderUuid: orNull(text),
  poNumber: text,
  postedDate: orNull(text),
  deliveryNumber: text,
  deliveryDate: dayOrNone,
  internalRef: text,
  supplierRef: text,
  supplierName: text,
  transactionType: text,
  siteReference: text,
  queryFlag: oneOf({ no: 0, yes: 1 }),
  deliveryNote: orNull(objectOf({ note: orNull(text), queryFlag: flag, uuid: text, deliveryUuid: text })),
  details: listOf(lineFields),
  purchaseDeliveryRowVersion: number,
  _isDirty: flag,
  _isLocked: flag,
  _isOffHirePlant: flag,
  _wasMovedManually: flag,
  _isInOutbox: flag,
  _hasBeenSent: flag,
};

/** A request holds either deliveries or off-hires, never both. */
export const deliverySubmissionFields = {
  companyId: number,
  deliveries: listOf(deliveryFields),
  photoData: listOf({
    targetFileName: photoFields.targetFileName,
    photoType: exactly(PhotoType.delivery),
    supplierReference: text,
    imageDataFormat: photoFields.imageDataFormat,
    photo: photoFields.photo,
    documentNumber: text,
    documentPosition: number,
    supplierRef: text,
  }),
};

export type DeliverySubmission = BodyOf<typeof deliverySubmissionFields>;
export type SubmittedDelivery = BodyOf<typeof deliveryFields>;
export type SubmittedDeliveryLine = BodyOf<typeof lineFields>;

/** Finds deliveries that the app should not have sent. */
export function checkDeliverySubmission({ body: { deliveries, photoData } }: Question<DeliverySubmission>): string[] {
  const faults = deliveries.flatMap(delivery =>
    trueKeys({
      'no number': !delivery.deliveryNumber.trim(),
      'sent before': delivery._hasBeenSent,
      'no date': !delivery._isOffHirePlant && delivery.deliveryDate === noDate,
      'no quantity': !delivery.details.some(delivery._isOffHirePlant ? isTakenOff : isDelivered),
      'a line of another delivery': delivery.details.some(({ deliveryUuid }) => deliveryUuid !== delivery.uuid),
    }).map(fault => `delivery ${delivery.deliveryNumber}: ${fault}`),
  );
  const isPhotoOf = ({ documentPosition, documentNumber }: (typeof photoData)[number]) =>
    deliveries[documentPosition]?.deliveryNumber === documentNumber;
  return [
    ...trueKeys({
      'no deliveries': !deliveries.length,
      'deliveries together with what comes off hire':
        new Set(deliveries.map(({ _isOffHirePlant }) => _isOffHirePlant)).size > 1,
      'photos of another delivery': !photoData.every(isPhotoOf),
    }),
    ...faults,
  ];
}

export function isHired({ itemLineMode, itemPlantDuration }: SubmittedDeliveryLine): boolean {
  return itemLineMode === LineMode.plantHire && itemPlantDuration !== PurchaseOrderPlantDuration.notDuration;
}

function isTakenOff({ itemHireEndQuantity }: SubmittedDeliveryLine): boolean {
  return itemHireEndQuantity !== 0;
}

function isDelivered(line: SubmittedDeliveryLine): boolean {
  return isHired(line)
    ? line.itemHireStartQuantity > 0 && line.itemHireStartDate !== noDate
    : line.quantityDeliveredThis !== 0;
}
