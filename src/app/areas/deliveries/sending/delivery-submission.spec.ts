import { withChanges } from '../../../infrastructure/utils/changes';
import { Photo } from '../../../services/document/photo';
import { Delivery, DeliveryLine, DeliveryNote } from '../delivery/delivery';
import { createDeliverySubmission, createSubmissionPhotos } from './delivery-submission';

const noDate = '0001-01-01T00:00:00.000Z';
const submissionOf = (changes: Partial<Delivery>) =>
  createDeliverySubmission(withChanges(new Delivery(), { deliveryDate: '2024-05-03', ...changes }));
const lineOf = (changes: Partial<DeliveryLine>) =>
  submissionOf({ details: [withChanges(new DeliveryLine(), changes)] }).details[0]!;

it.each([
  ['2024-05-03T23:30:00+01:00', '2024-05-03'],
  ['2024-05-02T23:00:00.000Z', '2024-05-03'], // picked in summer time
  ['2024-05-03', '2024-05-03'],
])('sends the date %s as the day %s, the hire dates too', (date, day) => {
  expect(submissionOf({ deliveryDate: date }).deliveryDate).toBe(day);
  expect(lineOf({ itemHireStartDate: date })).toMatchObject({ itemHireStartDate: day, itemHireEndDate: noDate });
});

it('sends missing values in the form that the back office expects', () => {
  expect(
    lineOf({ quantityDeliveredThis: null, itemHireStartReference: '(none)', itemHireEndReference: '(None)' }),
  ).toMatchObject({
    quantityDeliveredThis: 0,
    itemHireStartDate: noDate,
    itemHireStartReference: '',
    itemHireEndReference: '(None)',
  });
  expect(submissionOf({}).deliveryNote).toBeNull();
});

it('sends the fields in the order that the back office relies on', () => {
  const delivery = submissionOf({ deliveryNote: new DeliveryNote(), details: [new DeliveryLine()] });
  expect(Object.keys(delivery).join(' ')).toBe(
    'uuid companyUuid id purchaseOrderUuid poNumber postedDate deliveryNumber deliveryDate internalRef supplierRef ' +
      'supplierName transactionType siteReference queryFlag deliveryNote details purchaseDeliveryRowVersion ' +
      '_isDirty _isLocked _isOffHirePlant _wasMovedManually _isInOutbox _hasBeenSent',
  );
  expect(Object.keys(delivery.deliveryNote!).join(' ')).toBe('note queryFlag uuid deliveryUuid');
  expect(Object.keys(delivery.details[0]!).join(' ')).toBe(
    'uuid id deliveryUuid poId poLineId contractNumber voNumber itemRef description units quantityOrdered ' +
      'quantityDeliveredPreviously quantityDeliveredThis itemLineMode itemPlantDuration plantHireQuantity ' +
      'itemHireStartDate itemHireStartReference itemHireStartQuantity itemHireEndDate itemHireEndQuantity ' +
      'itemHireEndReference purchaseDeliveryDetailRowVersion',
  );
});

it("names photos after their delivery, and includes the delivery's position in the request", () => {
  const picture = withChanges(new Photo(), { dateTaken: 'today', imageData: 'data:image/jpeg;base64,/9j/4AAQ' });
  const delivery = withChanges(new Delivery(), { deliveryNumber: 'D', supplierRef: 'CALDERAG' });
  const photos = createSubmissionPhotos([picture, picture, picture], delivery, 1);
  expect(photos.map(({ targetFileName }) => targetFileName)).toEqual(['D', 'D_2', 'D_3']);
  expect(JSON.stringify(photos[0])).toBe(
    '{"targetFileName":"D","photoType":0,"supplierReference":"CALDERAG","imageDataFormat":"data:image/jpeg;base64",' +
      '"photo":{"photoType":0,"dateTaken":"today","imageData":"/9j/4AAQ","selected":false,"uuid":null,' +
      '"documentType":null,"companyUuid":null,"documentUuid":null},"documentNumber":"D","documentPosition":1,' +
      '"supplierRef":"CALDERAG"}',
  );
});
