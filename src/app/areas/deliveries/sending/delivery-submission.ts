import { PhotoType } from '../../../infrastructure/enums/documents';
import { localDay } from '../../../infrastructure/utils/dates';
import type { Photo } from '../../../services/document/photo';
import { fileNameOf, imageDataFormat, pictureIn } from '../../../services/document/request-photo';
import type { Delivery, DeliveryLine, DeliveryNote } from '../delivery/delivery';

/** What the back office expects where there is no date. */
const noDate = '0001-01-01T00:00:00.000Z';

/** The payload of a delivery or a plant off-hire. The back office relies on the order of the fields. */
export function createDeliverySubmission(delivery: Delivery) {
  return {
    uuid: delivery.uuid,
    companyUuid: delivery.companyUuid,
    id: delivery.id,
    purchaseOrderUuid: delivery.purchaseOrderUuid,
    poNumber: delivery.poNumber,
    postedDate: delivery.postedDate,
    deliveryNumber: delivery.deliveryNumber,
    deliveryDate: localDay(delivery.deliveryDate) || noDate, // plant on hire may have none
    internalRef: delivery.internalRef,
    supplierRef: delivery.supplierRef,
    supplierName: delivery.supplierName,
    transactionType: delivery.transactionType,
    siteReference: delivery.siteReference,
    queryFlag: Number(delivery.queryFlag),
    deliveryNote: delivery.deliveryNote && createSubmissionNote(delivery.deliveryNote),
    details: delivery.details.map(createSubmissionLine),
    purchaseDeliveryRowVersion: delivery.purchaseDeliveryRowVersion,
    _isDirty: delivery._isDirty,
    _isLocked: delivery._isLocked,
    _isOffHirePlant: delivery._isOffHirePlant,
    _wasMovedManually: delivery._wasMovedManually,
    _isInOutbox: delivery._isInOutbox,
    _hasBeenSent: delivery._hasBeenSent,
  };
}

function createSubmissionNote({ note, queryFlag, uuid, deliveryUuid }: DeliveryNote) {
  return { note, queryFlag, uuid, deliveryUuid };
}

function createSubmissionLine(line: DeliveryLine) {
  return {
    uuid: line.uuid,
    id: line.id,
    deliveryUuid: line.deliveryUuid,
    poId: line.poId,
    poLineId: line.poLineId,
    contractNumber: line.contractNumber,
    voNumber: line.voNumber,
    itemRef: line.itemRef,
    description: line.description,
    units: line.units,
    quantityOrdered: line.quantityOrdered,
    quantityDeliveredPreviously: line.quantityDeliveredPreviously,
    quantityDeliveredThis: line.quantityDeliveredThis ?? 0,
    itemLineMode: line.itemLineMode,
    itemPlantDuration: line.itemPlantDuration,
    plantHireQuantity: line.plantHireQuantity,
    itemHireStartDate: localDay(line.itemHireStartDate) || noDate,
    itemHireStartReference: referenceOf(line.itemHireStartReference),
    itemHireStartQuantity: line.itemHireStartQuantity,
    itemHireEndDate: localDay(line.itemHireEndDate) || noDate,
    itemHireEndQuantity: line.itemHireEndQuantity ?? 0,
    itemHireEndReference: referenceOf(line.itemHireEndReference),
    purchaseDeliveryDetailRowVersion: line.purchaseDeliveryDetailRowVersion,
  };
}

function referenceOf(reference: string): string {
  return reference === '(none)' ? '' : reference;
}

/** The payload of a delivery's photos. `documentPosition` is the delivery's index in the request. */
export function createSubmissionPhotos(
  photos: readonly Photo[],
  { deliveryNumber, supplierRef }: Delivery,
  documentPosition: number,
) {
  return photos.map((photo, i) => ({
    targetFileName: fileNameOf(deliveryNumber, i),
    photoType: PhotoType.delivery,
    supplierReference: supplierRef,
    imageDataFormat,
    photo: {
      photoType: PhotoType.delivery,
      dateTaken: photo.dateTaken,
      imageData: pictureIn(photo),
      selected: false,
      uuid: null,
      documentType: null,
      companyUuid: null,
      documentUuid: null,
    },
    documentNumber: deliveryNumber,
    documentPosition,
    supplierRef,
  }));
}
