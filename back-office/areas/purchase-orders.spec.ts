import { expect, test } from '@playwright/test';
import { DefaultCheckedStatus } from '../../src/app/infrastructure/enums/company-parameters.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { ContractType } from '../../src/app/infrastructure/enums/orders.ts';
import { Office } from '../office.ts';
import { findFaults, handle } from '../relay.ts';
import type { PurchaseOrder } from './purchase-orders.ts';
import type { SubmittedLine, SubmittedOrder } from './purchase-order-submission.ts';

interface Answer {
  faults?: string[];
  poNumber?: number;
  rolledBack?: boolean;
  purchaseOrders?: PurchaseOrder[];
}

/** A back office, and helpers that send requests from Sarah's device. */
function practice() {
  const office = new Office();
  const { token, user } = office.signIn(office.users[0]!);
  const ask = (endpoint: Endpoint, body: object) => {
    const headers = { authorization: `Bearer ${token}`, 'content-type': 'application/json' };
    const fields = { companyId: 1, ...body, appVersion: '1.0.0' };
    const request = { endpoint, channel: 3, method: 'POST', url: '', headers, body: fields };
    const faults = findFaults(request, office);
    const reply = JSON.parse(handle(request, office).body) as Answer;
    return faults.length ? { ...reply, faults } : reply;
  };
  const item = office
    .booksOf(1)
    .contracts[0]!.variations[0]!.itemReferences.find(({ itemReference }) => itemReference === 'BLOCK')!;
  const lineOf = (changes: Partial<SubmittedLine> = {}): SubmittedLine => ({
    staffReference: user.id,
    dueDate: '2030-05-02',
    contractType: ContractType.quoted,
    contractNumber: '1042',
    voNumber: 0,
    itemReference: 'BLOCK',
    lineType: 'M',
    description: 'Blocks for the plinth',
    quantity: 10,
    unitOfMeasure: 'M2',
    price: '14.20',
    discountAsPercentage: 0,
    discountAmount: '2.00',
    unitRateDiscount: '0.20',
    vatCode: '1',
    vatAmount: '28.00',
    netTotal: '140.00',
    grossTotal: '168.00',
    text: '',
    itemPlantHirePeriod: 0,
    itemPlantHireQuantity: 0,
    itemPlantHireDuration: 0,
    contractId: 'local',
    variationNumber: 0,
    id: null,
    rowVersion: null,
    isDeleted: false,
    originalOrderedQuantity: item.estimatedTotalQuantity,
    originalUnitPrice: item.costRate,
    ...changes,
  });
  const orderOf = (changes: Partial<SubmittedOrder> = {}): SubmittedOrder => ({
    staffReference: user.id,
    documentType: 'P/ORDER',
    documentDate: '2030-05-01',
    documentDueDate: '2030-05-02',
    internalReference: '',
    purchaseOrderNumber: '0000004311',
    note: '',
    accountReference: 'CALDERAG',
    deliveryAddressReference: '',
    deliveryAddressLine1: '',
    deliveryAddressLine2: '',
    deliveryAddressTown: '',
    deliveryAddressCounty: '',
    deliveryAddressPostCode: '',
    emailRequested: false,
    emailAddresses: '',
    id: null,
    rowVersion: null,
    contractType: ContractType.quoted,
    documentChecked: DefaultCheckedStatus.no,
    details: [lineOf()],
    ...changes,
  });
  const send = (...purchaseOrders: SubmittedOrder[]) =>
    ask(Endpoint.sendPurchaseOrderOutbox, { photoData: [], purchaseOrders, lastKnownEmployeeAuthLimit: 5000 });
  const stored = (purchaseOrderId: number) => ask(Endpoint.getPurchaseOrders, { purchaseOrderId }).purchaseOrders![0]!;
  return { office, ask, item, lineOf, orderOf, send, stored };
}

const accepted = { DispatchCode: 0, statusCode: 0, emailStates: [] };

test('reserves consecutive numbers, and releases only the last one while it is unused', () => {
  const { ask, send, orderOf } = practice();
  const reserve = () => ask(Endpoint.getNextPurchaseOrderNumber, {}).poNumber;
  const release = (poNumber: string) => ask(Endpoint.releasePurchaseOrderNumber, { poNumber }).rolledBack;
  expect([reserve(), reserve()]).toEqual([4311, 4312]);
  expect([release('0000004311'), release('0000004312'), release('0000004312')]).toEqual([false, true, false]);
  expect(reserve()).toBe(4312);
  expect(send(orderOf({ purchaseOrderNumber: '0000004312' }))).toEqual(accepted);
  expect(release('0000004312')).toBe(false);
});

test('an accepted order counts against the estimate, and can be downloaded, changed and sent again', () => {
  const { send, stored, item, orderOf, lineOf } = practice();
  const before = { ...item };
  const booked = () => [item.previousQty! - before.previousQty!, Math.round(item.previousCost! - before.previousCost!)];
  expect(send(orderOf({ details: [lineOf(), lineOf()] }))).toEqual(accepted);
  expect(booked()).toEqual([20, 280]);
  expect(send(orderOf())).toMatchObject({ statusCode: 1, statusMessage: 'Purchase Order 0000004311 already exists' });

  const { id, rowVersion, details, ...order } = stored(9001);
  expect(order).toMatchObject({ poNumber: '0000004311', supplierRef: 'CALDERAG', documentChecked: false });
  const [changed, deleted] = details.map(line => ({ id: line.id, rowVersion: line.rowVersion }));
  const next = orderOf({
    id,
    rowVersion,
    details: [
      lineOf({ ...changed, quantity: 5, netTotal: '69.00', vatAmount: '13.80', grossTotal: '82.80' }),
      lineOf({ ...deleted, isDeleted: true }),
      lineOf(),
    ],
  });
  expect(send(next)).toEqual(accepted);
  expect(booked()).toEqual([15, 209]);
  expect(stored(id).details.map(line => line.id)).toEqual([changed!.id, expect.any(Number)]);
  expect(send(next)).toMatchObject({ statusMessage: 'Purchase Order 0000004311 has been changed by another user' });
});

test('reports changed limits and estimates without a DispatchCode, and failed e-mails', () => {
  const { office, send, item, orderOf } = practice();
  const mailed = (purchaseOrderNumber: string, emailAddresses: string) =>
    orderOf({ purchaseOrderNumber, emailAddresses, emailRequested: true, documentChecked: DefaultCheckedStatus.yes });
  expect(send(mailed('1', 'a@b.example'), mailed('2', 'a@b.invalid'))).toMatchObject({
    emailStates: [
      { purchaseOrderNumber: '1', success: true },
      { purchaseOrderNumber: '2', success: false },
    ],
  });

  const order = orderOf();
  item.estimatedTotalQuantity = 1;
  expect(send(order)).toEqual({ statusCode: 1, statusMessage: 'estimate differs' });
  office.companies[0]!.companyParameters.purchaseOrderAuthLimit = 100;
  expect(send(orderOf())).toEqual({ statusCode: 1, statusMessage: 'auth limit changed', newLimit: 100 });
  expect(office.booksOf(1).purchaseOrders.at(-1)!.poNumber).toBe('0000000002'); // the last one accepted
});

test('notices when the app is a penny out', () => {
  const { send, orderOf, lineOf, item } = practice();
  const faultsOf = (line: Partial<SubmittedLine>) => send(orderOf({ details: [lineOf(line)] })).faults;
  const start = 'sendPurchaseOrderOutbox: order 0000004311: BLOCK:';
  const quarter = { quantity: 0.25, price: '8.50', discountAmount: '0.00', vatCode: '0', vatAmount: '0.00' };
  const before = item.previousCost!;
  expect(faultsOf({ ...quarter, netTotal: '2.13', grossTotal: '2.13' })).toBeUndefined();
  expect(item.previousCost! - before).toBeCloseTo(2.13);
  expect(faultsOf({ ...quarter, netTotal: '2.12', grossTotal: '2.12' })).toEqual([`${start} net is 2.12`]);
  expect(faultsOf({ vatAmount: '27.99' })).toEqual([
    `${start} VAT is 27.99 on 140.00 at 20 %`,
    `${start} gross is 168.00`,
  ]);
});

test('accepts a checked order exactly at the limit', () => {
  const { send, orderOf, lineOf } = practice();
  const orderFor = (...totals: string[]) => {
    const free = { quantity: 1, discountAmount: '0.00', vatCode: '0', vatAmount: '0.00' };
    const details = totals.map(total => lineOf({ ...free, price: total, netTotal: total, grossTotal: total }));
    return orderOf({ documentChecked: DefaultCheckedStatus.yes, details });
  };
  expect(send(orderFor('4094.38', '1.77', '903.86')).faults).toEqual([
    'sendPurchaseOrderOutbox: order 0000004311: checked, though over the limit',
  ]);
  expect(send(orderFor('4094.38', '1.77', '903.85')).faults).toBeUndefined();
});
