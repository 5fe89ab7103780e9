import { withChanges } from '../../../infrastructure/utils/changes';
import { PurchaseOrderDocument, PurchaseOrderDocumentDetailLine } from '../orders/purchase-order-document';
import { Delivery, DeliveryLine, deliveryLineTable } from './delivery';
import { deliveryFor, filled, findObstacle, lacksHireQuantity, linesFor, quantityThisClass } from './delivery-rules';

const lineOf = (changes: Partial<DeliveryLine>) => withChanges(new DeliveryLine(), changes);
const plant = { itemLineMode: 3, itemPlantDuration: 1 } as const;

it.each([
  [10, 4, 6, 'as-expected'],
  [10, 4, 5, 'under-delivered'],
  [10, 4, 7, 'over-delivered'],
  [10, 12, 0, 'over-delivered'],
  [10, 10, null, 'over-delivered'],
  [10, 4, null, 'under-delivered'],
  [10, 10, -1, 'under-delivered'],
])('%s ordered, %s delivered before and %s now: %s', (quantityOrdered, before, quantityDeliveredThis, state) => {
  expect(
    quantityThisClass(lineOf({ quantityOrdered, quantityDeliveredPreviously: before, quantityDeliveredThis })),
  ).toBe(state);
});

it('fills in outstanding quantities, except for plant hire', () => {
  const quantities = { quantityOrdered: 10.3, quantityDeliveredPreviously: 3.1, quantityDeliveredThis: 2 };
  const full = filled(lineOf(quantities), 'missing');
  expect([full.quantityDeliveredThis, quantityThisClass(full)]).toEqual([7.2, 'as-expected']);
  expect(filled(lineOf({ ...quantities, quantityOrdered: 1 }), 'missing').quantityDeliveredThis).toBe(0);
  expect(filled(lineOf(quantities), 'zero').quantityDeliveredThis).toBe(0);
  expect(filled(lineOf({ ...quantities, ...plant }), 'missing').quantityDeliveredThis).toBe(2);
  const withoutPeriod = lineOf({ ...quantities, itemLineMode: 3 });
  expect(filled(withoutPeriod, 'zero').quantityDeliveredThis).toBe(0);
});

const number = '<strong>Delivery Number</strong> is a required field.';
const nothing = 'Please check all tabs for errors.';
it.each<[string, Partial<Delivery>, Partial<DeliveryLine>, string]>([
  ['no number', { deliveryNumber: ' ' }, { quantityDeliveredThis: 1 }, number],
  ['no date', { deliveryDate: null }, {}, '<strong>Delivery Date</strong> is a required field.'],
  ['no quantity', {}, { quantityDeliveredThis: null }, nothing],
  ['a return', {}, { quantityDeliveredThis: -1 }, ''],
  ['plant without a date', {}, { ...plant, itemHireStartQuantity: 2 }, nothing],
  ['plant without a quantity', {}, { ...plant, itemHireStartDate: '2024-05-03', quantityDeliveredThis: 1 }, nothing],
  ['plant', {}, { ...plant, itemHireStartDate: '2024-05-03', itemHireStartQuantity: 2 }, ''],
])('validates a delivery with %s', (_, changes, line, obstacle) => {
  const delivery = { deliveryNumber: 'DN1', deliveryDate: '2024-05-03', details: [lineOf(line)], ...changes };
  expect(String(findObstacle(withChanges(new Delivery(), delivery)) ?? '')).toBe(obstacle);
});

it('creates a delivery with quantities of 0 and the site of its order', () => {
  const order = withChanges(new PurchaseOrderDocument(), {
    poNumber: '7',
    siteReference: 'Mill Lane',
    siteAddress: '',
  });
  const ordered = withChanges(new PurchaseOrderDocumentDetailLine(), {
    ...{ id: '900', lineId: '90000', quantityOrdered: 3, quantityDeliveredPreviously: 1, quantityDeliveredThis: 2 },
  });
  const delivery = deliveryFor(order);
  expect(delivery).toMatchObject({
    ...{ poNumber: '7', purchaseOrderUuid: order.uuid, siteReference: 'Mill Lane' },
    deliveryDate: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(Z|\+01:00)$/) as string,
    deliveryNote: { deliveryUuid: delivery.uuid, note: null },
  });
  expect(linesFor(delivery, [ordered])).toMatchObject([
    { ...{ poId: '900', poLineId: '90000', deliveryUuid: delivery.uuid }, quantityDeliveredThis: 0, id: null },
  ]);
  expect(deliveryFor({ ...order, siteAddress: 'Depot' }).siteReference).toBe('Depot');
});

it('reads placeholder dates as missing, and requires a quantity for plant with a hire date', () => {
  const dates = { itemHireStartDate: '0001-01-01T00:00:00', itemHireEndDate: '0001-01-01T00:00:00.000Z' };
  const read = deliveryLineTable.read({
    uuid: 'line',
    itemLineMode: 3,
    itemPlantDuration: 2,
    isPlantHire: 0,
    ...dates,
  });
  expect(read).toMatchObject({ isPlantHire: true, itemHireStartDate: null, itemHireEndDate: null });
  expect(lacksHireQuantity(read)).toBe(false);
  for (const itemHireStartQuantity of [0, -1])
    expect(lacksHireQuantity(withChanges(read, { itemHireStartDate: '2024-05-03', itemHireStartQuantity }))).toBe(true);
});
