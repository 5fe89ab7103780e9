import { expect, test } from '@playwright/test';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { Office } from '../office.ts';
import { findFaults, handle } from '../relay.ts';
import { noDate, type SubmittedDelivery, type SubmittedDeliveryLine } from './delivery-submission.ts';

/** A back office with an order for plant, and helpers that build and send deliveries. */
function practice() {
  const office = new Office();
  const { token } = office.signIn(office.users[0]!);
  const books = office.booksOf(1);
  const order = books.purchaseOrders.find(({ poNumber }) => poNumber === '0000004271')!;
  const [digger] = order.details;
  const send = (...deliveries: SubmittedDelivery[]) => {
    const headers = { authorization: `Bearer ${token}`, 'content-type': 'application/json' };
    const body = { companyId: 1, deliveries, photoData: [], appVersion: '1.0.0' };
    const request = { endpoint: Endpoint.sendDeliveryOutbox, channel: 3, method: 'POST', url: '', headers, body };
    expect(findFaults(request, office)).toEqual([]);
    return JSON.parse(handle(request, office).body) as object;
  };
  const lineOf = (changes: Partial<SubmittedDeliveryLine>): SubmittedDeliveryLine => ({
    ...{ uuid: 'line', id: null, deliveryUuid: 'delivery', poId: String(order.id), poLineId: String(digger!.id) },
    ...{ contractNumber: '1042', voNumber: 0, itemRef: 'DIGGER', description: 'Excavator', units: 'DAY' },
    ...{ quantityOrdered: 10, quantityDeliveredPreviously: 0, quantityDeliveredThis: 2 },
    ...{ itemLineMode: 3, itemPlantDuration: 1, plantHireQuantity: 2 },
    ...{ itemHireStartDate: '2030-05-01', itemHireStartReference: '', itemHireStartQuantity: 2 },
    ...{ itemHireEndDate: noDate, itemHireEndQuantity: 0, itemHireEndReference: '' },
    purchaseDeliveryDetailRowVersion: 0,
    ...changes,
  });
  const deliveryOf = (changes: Partial<SubmittedDelivery> = {}): SubmittedDelivery => ({
    ...{ uuid: 'delivery', companyUuid: 'company', id: 'none', purchaseOrderUuid: 'order', poNumber: order.poNumber },
    ...{
      postedDate: null,
      deliveryNumber: 'DN1',
      deliveryDate: '2030-05-01',
      internalRef: '',
      supplierRef: 'AIREHIRE',
    },
    ...{ supplierName: 'Airedale Plant Hire Ltd', transactionType: 'DELIVERY NOTE', siteReference: '', queryFlag: 0 },
    ...{ deliveryNote: null, details: [lineOf({})], purchaseDeliveryRowVersion: 0, _isDirty: false, _isLocked: false },
    ...{ _isOffHirePlant: false, _wasMovedManually: false, _isInOutbox: true, _hasBeenSent: false },
    ...changes,
  });
  return { books, digger: digger!, send, lineOf, deliveryOf };
}

test('a delivery updates its order, and plant stays on hire until all of it has been returned', () => {
  const { books, digger, send, deliveryOf, lineOf } = practice();
  const before = books.plantOnHire.length;
  expect(send(deliveryOf())).toMatchObject({ statusCode: 0 });
  expect(digger.quantityDelivered).toBe(2);
  const plant = books.plantOnHire.at(-1)!;
  expect(plant).toMatchObject({ deliveryNumber: 'DN1', details: [{ itemRef: 'DIGGER', itemHireStartQuantity: 2 }] });

  const goesBack = deliveryOf({
    ...{ id: String(plant.id), _isOffHirePlant: true },
    details: [lineOf({ id: String(plant.details[0]!.id), itemHireEndDate: '2030-05-09', itemHireEndQuantity: 1 })],
  });
  expect(send(goesBack)).toMatchObject({ statusCode: 0 });
  expect(plant).toMatchObject({ purchaseDeliveryRowVersion: 2, details: [{ itemHireStartQuantity: 1 }] });
  expect(digger.quantityDelivered).toBe(4);
  expect(send(goesBack, goesBack)).toMatchObject({ statusCode: 0 });
  expect(books.plantOnHire).toHaveLength(before);
  expect(send(goesBack)).toMatchObject({ statusMessage: 'The plant of delivery DN1 is no longer on hire' });
  expect(books.deliveries).toHaveLength(4);
});

test('one invalid delivery makes the back office refuse the whole request', () => {
  const { books, digger, send, deliveryOf, lineOf } = practice();
  const unknown = deliveryOf({ details: [lineOf({ poLineId: '1', description: 'Bricks' })] });
  expect(send(deliveryOf(), unknown)).toMatchObject({ statusCode: 1, statusMessage: 'Bricks is not on the order' });
  expect([digger.quantityDelivered, books.deliveries]).toEqual([0, []]);
});
