import { a } from '../../../../testing/records';
import type { OrderStatus } from '../../../infrastructure/enums/orders';
import { type OrderFilter, passes, searchableTextOf } from './order-filter';
import { PurchaseOrderDocument } from './purchase-order-document';

it.each<[OrderFilter, number[]]>([
  ['all', [1, 2, 3, 4]],
  ['allCheck', [2, 4]],
  ['wait', [1, 2]],
  ['invoice', [3]],
  ['done', [4]],
])('"%s" shows orders of the statuses %j', (filter, shown) => {
  const orders = [1, 2, 3, 4, 5].map(status =>
    a(PurchaseOrderDocument, { orderStatus: status as OrderStatus, documentChecked: status % 2 === 0 }),
  );
  expect(orders.filter(order => passes(order, filter)).map(({ orderStatus }) => orderStatus)).toEqual(shown);
});

it.each([
  ['abc', true],
  ['SUPPLIES ', false],
  ['4.2 - 4.3', true],
  ['2030', false],
])('a search for "%s" finds the order: %s', (text, isFound) => {
  const order = { supplierName: 'ABC Supplies', contractNumbers: '4.2 - 4.3', poDate: '2030-05-02' };
  expect(searchableTextOf(a(PurchaseOrderDocument, order)).includes(text.toLowerCase())).toBe(isFound);
});
