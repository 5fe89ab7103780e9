import { produce } from 'immer';
import { a } from '../../../../testing/records';
import { Contract } from '../../../services/reference/contract';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { moveToContract, moveToVariation, putLine } from './purchase-order-changes';

const aLine = (change: Partial<PurchaseOrderLine>) =>
  Object.assign(
    new PurchaseOrderLine(),
    { contractId: 'old', variationNumber: 3, itemReference: 'SAND', _qtyExceedsEstimate: true },
    change,
  );
const order = a(PurchaseOrder, {
  contractId: 'old',
  variationNumber: 3,
  addressLine1: '1 Old Road',
  addressCounty: 'Devon',
  allLines: [aLine({ uuid: 'a' }), aLine({ uuid: 'gone', isDeleted: true }), aLine({ uuid: 'b' })],
});

it('moves the lines to another contract, except deleted ones, and clears their cost items', () => {
  const contract = a(Contract, {
    contractNumber: '1007',
    siteReference: 'YARD',
    address1: '2 New Road',
  });
  const moved = produce(order, draft => moveToContract(draft, contract, 0));
  const onContract = { contractId: contract.uuid, contractNumber: '1007', variationNumber: 0 };
  const address = { siteReference: 'YARD', addressLine1: '2 New Road', addressCounty: '' };
  expect(moved).toMatchObject({ ...onContract, ...address });
  expect(moved.lines).toHaveLength(2);
  for (const line of moved.lines)
    expect(line).toMatchObject({ ...onContract, itemReference: '', _needsAttention: true, _qtyExceedsEstimate: false });
  expect(moved.allLines[1]).toBe(order.allLines[1]);
});

it('moves the lines to another variation in the same way', () => {
  const moved = produce(order, draft => moveToVariation(draft, 4));
  expect(moved.variationNumber).toBe(4);
  expect(moved.allLines.map(line => [line.contractId, line.variationNumber, line.itemReference])).toEqual([
    ['old', 4, ''],
    ['old', 3, 'SAND'],
    ['old', 4, ''],
  ]);
});

it('replaces a changed line in place, and adds a new one at the end', () => {
  const changed = produce(order, draft => {
    putLine(draft, aLine({ uuid: 'a', quantity: 5 }));
    putLine(draft, aLine({ uuid: 'c' }));
  });
  expect(changed.allLines.map(line => [line.uuid, line.quantity])).toEqual([
    ['a', 5],
    ['gone', 0],
    ['b', 0],
    ['c', 0],
  ]);
});
