import { a } from '../../../../testing/records';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import type { PurchaseOrderDetailLineFromServer, PurchaseOrderFromServer } from './purchase-order-from-server';
import { mergeServerLines } from './purchase-order-merge';

const aLine = (uuid: string, change: Partial<PurchaseOrderLine> = {}) =>
  Object.assign(new PurchaseOrderLine(), { uuid, itemReference: 'SAND', quantity: 4 }, change);
const aDetail = (change: Partial<PurchaseOrderDetailLineFromServer>) =>
  ({
    id: 7,
    contractNumber: '1042',
    contractType: 1,
    itemRef: 'SAND',
    quantityOrdered: 4,
    itemCostRate: 10,
    itemDiscountTotal: 0,
    ...change,
  }) as PurchaseOrderDetailLineFromServer;

it.each([
  {
    it: 'changed on the device',
    lines: [aLine('a', { serverId: '7', quantity: 9 })],
    details: [aDetail({})],
    merged: ['a: 4'],
  },
  {
    it: 'changed in the back office',
    lines: [aLine('a', { serverId: '7' })],
    details: [aDetail({ quantityOrdered: 5 })],
    merged: ['a: 5'],
  },
  { it: 'sent for the first time', lines: [aLine('a')], details: [aDetail({})], merged: ['a: 4'] },
  {
    it: 'that occurs twice',
    lines: [aLine('a'), aLine('b')],
    details: [aDetail({}), aDetail({ id: 8 })],
    merged: ['a: 4', 'b: 4'],
  },
  {
    it: 'added in the back office',
    lines: [aLine('a', { serverId: '7' })],
    details: [aDetail({}), aDetail({ id: 8 })],
    merged: ['a: 4', 'new: 4'],
  },
  {
    it: 'added on the device and not sent yet',
    lines: [aLine('b', { itemReference: 'GRIT' }), aLine('a', { serverId: '7' })],
    details: [aDetail({})],
    merged: ['b: 4', 'a: 4'],
  },
  {
    it: 'of an order that has been sent',
    isSent: true,
    lines: [aLine('b', { itemReference: 'GRIT' })],
    details: [aDetail({})],
    merged: ['new: 4'],
  },
  {
    it: 'deleted on the device',
    lines: [aLine('a', { serverId: '7', isDeleted: true })],
    details: [aDetail({})],
    merged: ['new: 4'],
  },
  { it: 'deleted in the back office', lines: [aLine('a', { serverId: '7' })], details: [], merged: [] },
])('merges a line $it', ({ lines, details, merged, isSent = false }) => {
  const order = a(PurchaseOrder, { _hasBeenSent: isSent, allLines: lines });
  const result = mergeServerLines(
    order,
    details,
    new Map([['1 1042', { uuid: 'contract', contractType: 1 as const }]]),
  );
  const known = new Set(lines.map(({ uuid }) => uuid));
  expect(result.map(({ uuid, quantity }) => `${known.has(uuid) ? uuid : 'new'}: ${quantity}`)).toEqual(merged);
  const fromServer = result.filter(({ serverId }) => serverId);
  expect(fromServer).toHaveLength(details.length);
  const booking = { contractId: 'contract', bookedContractId: 'contract', bookedItemReference: 'SAND' };
  for (const line of fromServer) expect(line).toMatchObject({ ...booking, netTotal: line.serverNetTotal });
});

it('copies the values of a line from the back office', () => {
  const line = aLine('a', { unitDiscount: 5, itemPlantHirePeriod: 2, _needsAttention: true });
  const fromServer = aDetail({
    itemCostRate: 7.5,
    itemDiscountTotal: 12,
    itemPlantDuration: 3,
    plantHireQuantity: 2,
    itemDueDate: '1900-01-01T00:00:00',
    text: null,
  });
  const taken = PurchaseOrderLine.setServerReturnedValues(line, fromServer);
  expect(taken).toMatchObject({ serverId: '7', price: 7.5, discount: 12, unitDiscount: 3, text: '', dueDate: '' });
  expect(taken).toMatchObject({
    _isPlantHire: true,
    itemPlantDuration: 3,
    plantHireQuantity: 2,
    itemPlantHirePeriod: 2,
  });

  const empty = aDetail({ quantityOrdered: 0, itemPlantDuration: 3, plantHireQuantity: 0 });
  expect(PurchaseOrderLine.setServerReturnedValues(line, empty)).toMatchObject({
    unitDiscount: 5,
    itemPlantHirePeriod: 2,
  });
  const material = aDetail({ itemPlantDuration: 0, plantHireQuantity: 0 });
  expect(PurchaseOrderLine.setServerReturnedValues(taken, material)).toMatchObject({
    _isPlantHire: false,
    itemPlantHirePeriod: null,
  });
});

it.each([
  [true, true],
  [1, true],
  [0, false],
  [2, false],
  [null, false],
])('reads an order with documentChecked %s as checked: %s', (documentChecked, checkedStatus) => {
  const fromServer = { documentChecked, poNumber: '0000000012', note: null } as PurchaseOrderFromServer;
  const order = PurchaseOrder.setServerReturnedValues(new PurchaseOrder(), fromServer);
  expect(order).toMatchObject({ checkedStatus, purchaseOrderNumber: '0000000012', note: '' });
});
