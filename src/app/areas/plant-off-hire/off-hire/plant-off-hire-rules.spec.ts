import { a } from '../../../../testing/records';
import { PurchaseOrderPlantDuration } from '../../../infrastructure/enums/orders';
import { Delivery, DeliveryLine, DeliveryNote } from '../../deliveries/delivery/delivery';
import {
  createOffHire,
  findDateWarning,
  offHireToOpen,
  quantityOffHireClass,
  withLatestPlant,
} from './plant-off-hire-rules';

const digger = a(DeliveryLine, {
  id: '501',
  itemPlantDuration: PurchaseOrderPlantDuration.days,
  itemHireStartDate: '2030-05-01T00:00:00',
  itemHireStartQuantity: 3,
  quantityDeliveredThis: 99,
});
const onHire = a(Delivery, {
  id: '5',
  purchaseDeliveryRowVersion: 4,
  _isOffHirePlant: true,
  details: [digger],
  deliveryNote: a(DeliveryNote, { note: 'Keys in the cabin', queryFlag: true }),
});

it('creates an off-hire with its own note and lines, and no quantities', () => {
  const offHire = createOffHire(onHire);
  const { uuid } = offHire;
  expect(offHire).toMatchObject({
    id: '5',
    _isOffHirePlant: true,
    deliveryNote: { deliveryUuid: uuid, note: 'Keys in the cabin', queryFlag: true },
    details: [{ id: '501', deliveryUuid: uuid, itemHireEndQuantity: null, quantityDeliveredThis: 99 }],
  });
  const keys = [onHire, offHire].flatMap(({ uuid, deliveryNote, details }) => [
    uuid,
    deliveryNote!.uuid,
    details[0]!.uuid,
  ]);
  expect(new Set(keys).size).toBe(6);
});

it("keeps the user's input when the data of the plant changes, and recalculates the hire", () => {
  const begun = createOffHire(a(Delivery, { ...onHire, details: [digger, a(DeliveryLine, { id: 'gone back' })] }));
  const entered = { itemHireEndDate: '2030-05-10', itemHireEndQuantity: 2, itemHireEndReference: 'R1' };
  const edited = a(Delivery, {
    ...begun,
    deliveryNote: a(DeliveryNote, { note: 'Collected by Tom' }),
    details: [a(DeliveryLine, { ...begun.details[0], ...entered, quantityDeliveredThis: 20 }), begun.details[1]!],
  });
  const now = a(Delivery, {
    ...onHire,
    deliveryNumber: 'corrected',
    details: [a(DeliveryLine, { ...digger, itemHireStartDate: '2030-05-06' }), a(DeliveryLine, { id: 'new' })],
  });
  const updated = withLatestPlant(edited, [now]);
  expect(updated).toMatchObject({ uuid: edited.uuid, deliveryNumber: 'corrected', deliveryNote: edited.deliveryNote });
  expect(updated.details).toMatchObject([
    { uuid: edited.details[0]!.uuid, deliveryUuid: edited.uuid, ...entered, quantityDeliveredThis: 10 },
    { id: 'new', deliveryUuid: edited.uuid, itemHireEndQuantity: null },
  ]);
});

it('opens the off-hire that is waiting, or what was sent while the plant is locked, or else a new one', () => {
  const offHireOf = (id: string, itemHireEndQuantity: number) =>
    a(Delivery, { id, details: [a(DeliveryLine, { itemHireEndQuantity })] });
  const [waiting, sent, another] = [offHireOf('5', 1), offHireOf('5', 2), offHireOf('6', 3)];
  const locked = a(Delivery, { ...onHire, _isLocked: true });
  expect(offHireToOpen(locked, [another, waiting], [sent])).toBe(waiting);
  const nothingEntered = [{ itemHireEndQuantity: null }];
  expect(offHireToOpen(locked, [another], [sent, another])).toMatchObject({ _isLocked: true, details: sent.details });
  expect(offHireToOpen(locked, [], [])).toMatchObject({ _isLocked: true, details: nothingEntered });
  expect(offHireToOpen(onHire, [], [sent])).toMatchObject({ _isLocked: false, details: nothingEntered });
});

it.each([
  [3, 1, 'under-delivered'],
  [3, 3, 'as-expected'],
  [3, 4, 'over-delivered'],
  [0.3, 0.1 + 0.2, 'as-expected'],
  [3, null, 'under-delivered'],
  [0, null, ''],
])('with %s on hire, taking off %s is "%s"', (itemHireStartQuantity, itemHireEndQuantity, look) => {
  expect(quantityOffHireClass(a(DeliveryLine, { itemHireStartQuantity, itemHireEndQuantity }))).toBe(look);
});

it.each([
  [2, null, 'Date is required.'],
  [2, '2030-04-30T22:00:00.000Z', 'Off-Hire Date cannot be before On-Hire Date.'],
  [2, '2030-04-30T23:00:00.000Z', undefined], // 1 May, as it is picked in summer time
  [0, null, undefined],
  [-1, null, undefined],
])('taking off %s on %s: %s', (itemHireEndQuantity, itemHireEndDate, dateWarning) => {
  const found = findDateWarning(a(DeliveryLine, { ...digger, itemHireEndQuantity, itemHireEndDate }));
  expect(found?.toString().replace(/<.*?>/g, '')).toBe(dateWarning);
});
