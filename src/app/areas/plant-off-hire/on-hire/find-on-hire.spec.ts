import { a } from '../../../../testing/records';
import { Delivery, DeliveryLine } from '../../deliveries/delivery/delivery';
import { findOnHire } from './find-on-hire';

const records = [
  a(Delivery, {
    deliveryNumber: 'D1',
    details: [a(DeliveryLine, { contractNumber: '1042' }), a(DeliveryLine, { itemRef: '1042' })],
  }),
  a(Delivery, { deliveryNumber: 'D2', internalRef: 'For 1042', deliveryDate: '2023-05-01T00:00:00' }),
  a(Delivery, {
    deliveryNumber: 'D3',
    supplierName: 'Airedale Plant',
    details: [a(DeliveryLine, { contractNumber: '1045' })],
  }),
];

it.each([
  ['', 'D1 D2 D3'],
  ['1042', 'D2 D1'], // records that match themselves come before those with matching lines, and none twice
  ['104', 'D2 D1 D3'],
  ['AIREDALE', 'D3'],
  ['2023-05', 'D2'],
  ['1042 ', ''],
])('"%s" finds %s', (text, found) => {
  expect(
    findOnHire(records, text)
      .map(({ deliveryNumber }) => deliveryNumber)
      .join(' '),
  ).toBe(found);
});
