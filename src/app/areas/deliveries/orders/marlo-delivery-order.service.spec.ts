import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { UnconfirmedDocuments } from '../../../services/outbox/unconfirmed-documents';
import { Delivery, DeliveryLine } from '../delivery/delivery';
import { DeliveryStore } from '../delivery/delivery-store';
import { DeliveryKind } from '../sending/delivery-kind';
import { MarloDeliveryOrderService } from './marlo-delivery-order.service';

const answer = vi.fn();
const error = vi.fn();
let companies: MarloCompanyService;
let orders: MarloDeliveryOrderService;

beforeEach(async () => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), provideReplies(answer), provideToasts({ error })],
  });
  await openAppDatabase();
  companies = await openCompanies();
  orders = TestBed.inject(MarloDeliveryOrderService);
});

const lineOf = (lineId: number, contractNumber = 'C1') => ({
  ...{ id: 900, lineId, contractNumber, description: `Line ${lineId}` },
  ...{ quantityOrdered: 10, quantityDeliveredPreviously: 2.5, quantityDeliveredThis: 4 },
});
const orderOf = (poNumber: string, ...details: object[]) => ({
  ...{ poNumber, headerDueDate: '2030-05-02', siteAddress: 'Mill Lane, York', siteReference: 'Depot' },
  ...{ orderStatus: 2, documentChecked: 1, details },
});
const download = (...purchaseOrders: object[]) => {
  answer.mockReturnValueOnce({ DispatchCode: 0, statusCode: 0, purchaseOrders });
  return orders.refresh();
};
const replyIsLost = () => Promise.resolve({ isSent: false, reason: '', mayHaveArrived: true } as const);
const linesOf = async (poNumber: string) => {
  const order = (await orders.getAll()).find(each => each.poNumber === poNumber)!;
  return orders.getLines(order.uuid);
};

it('stores the orders like installed apps, with site reference and address swapped', async () => {
  const unchecked = { ...orderOf('2'), documentChecked: DefaultCheckedStatus.no, headerDueDate: '0001-01-01T00:00:00' };
  await download(orderOf('1', lineOf(11), lineOf(12, 'C2'), lineOf(13)), unchecked);
  expect(await orders.getAll()).toMatchObject([
    {
      ...{ poNumber: '1', dueDate: '2030-05-02', siteReference: 'Mill Lane, York', siteAddress: 'Depot' },
      ...{ contractNumbers: 'C1 - C2', documentChecked: true, companyUuid: companies.currentCompany()!.uuid },
    },
    { poNumber: '2', contractNumbers: '', documentChecked: false, dueDate: '' },
  ]);
  expect((await linesOf('1'))[0]).toMatchObject({ lineId: '11', quantityDeliveredThis: 0, quantityOrdered: 10 });
  expect(companies.currentCompany()!.orderListRefreshed).not.toBe('');
});

it('keeps the keys of orders that are downloaded again, since an open list refers to them', async () => {
  await download(orderOf('1', lineOf(11), lineOf(12)), orderOf('2', lineOf(11)));
  const [kept] = await orders.getAll();
  const [line] = await linesOf('1');
  await download(orderOf('3', lineOf(11)), orderOf('1', lineOf(11), lineOf(14)));
  expect(await orders.getAll()).toMatchObject([{ poNumber: '3' }, { poNumber: '1', uuid: kept!.uuid }]);
  expect(await linesOf('1')).toMatchObject([{ uuid: line!.uuid, lineId: '11' }, { lineId: '14' }]);

  companies.setCurrentCompanyById(2);
  await download();
  companies.setCurrentCompanyById(1);
  expect(await orders.getAll()).toHaveLength(2);
});

it('downloads the orders again if a delivery was sent during the download', async () => {
  const replyOf = (quantityDeliveredPreviously: number) => {
    const line = { ...lineOf(11), quantityDeliveredPreviously };
    return { DispatchCode: 0, statusCode: 0, purchaseOrders: [orderOf('1', line)] };
  };
  answer.mockImplementationOnce(async () => {
    await TestBed.inject(DeliveryKind).markSent([]);
    return replyOf(2);
  });
  answer.mockReturnValueOnce(replyOf(5));
  await orders.refresh();
  expect(await linesOf('1')).toMatchObject([{ quantityDeliveredPreviously: 5 }]);
});

it('does not count a delivery again that the download includes, when it is moved by hand', async () => {
  const delivered = (quantityDeliveredPreviously: number) =>
    download(orderOf('1', { ...lineOf(11), quantityDeliveredPreviously }));
  const onDevice = async () => (await linesOf('1'))[0]!.quantityDeliveredPreviously;
  await delivered(40);
  const details = [a(DeliveryLine, { poLineId: '11', quantityDeliveredThis: 30 })];
  const companyUuid = companies.currentCompany()!.uuid;
  const delivery = await TestBed.inject(DeliveryStore).saveOne(a(Delivery, { companyUuid, poNumber: '1', details }));
  await TestBed.inject(UnconfirmedDocuments).during([delivery.uuid], replyIsLost);
  await delivered(70);

  const kind = TestBed.inject(DeliveryKind);
  await kind.move(delivery, true);
  expect(await onDevice()).toBe(70);
  await kind.move(delivery, false);
  expect(await onDevice()).toBe(70);
  await kind.markSent([delivery]); // the user has sent it again
  expect(await onDevice()).toBe(100);
  await TestBed.inject(UnconfirmedDocuments).forget([delivery.uuid]);
  await kind.move(delivery, false); // by mistake
  expect(await onDevice()).toBe(70);
  await delivered(100);
  await kind.move(delivery, true);
  expect(await onDevice()).toBe(100);
});

it('counts a delivery when it is moved by hand if it was sent during the download, whose figures may lack it', async () => {
  await download(orderOf('1', lineOf(11)));
  const details = [a(DeliveryLine, { poLineId: '11', quantityDeliveredThis: 3 })];
  const companyUuid = companies.currentCompany()!.uuid;
  const delivery = await TestBed.inject(DeliveryStore).saveOne(a(Delivery, { companyUuid, poNumber: '1', details }));
  answer.mockImplementationOnce(async () => {
    await TestBed.inject(UnconfirmedDocuments).during([delivery.uuid], replyIsLost);
    return { DispatchCode: 0, statusCode: 0, purchaseOrders: [orderOf('1', lineOf(11))] };
  });
  await orders.refresh();
  await TestBed.inject(DeliveryKind).move(delivery, true);
  expect(await linesOf('1')).toMatchObject([{ quantityDeliveredPreviously: 5.5 }]);
});

it.each([
  ['a refusal', { statusCode: 1, statusMessage: 'No' }],
  ['no list', { DispatchCode: 0, statusCode: 0 }],
  ['an order without its lines', { DispatchCode: 0, statusCode: 0, purchaseOrders: [{ poNumber: '7' }] }],
])('shows an error, and keeps the list and its refresh date, after %s', async (_, reply) => {
  await download(orderOf('1', lineOf(11)));
  const { orderListRefreshed } = companies.currentCompany()!;
  answer.mockReturnValueOnce(reply);
  await expect(orders.refresh()).rejects.toThrow();
  expect(error).toHaveBeenCalledWith(
    'Something went wrong',
    'An unknown error occurred whilst getting Purchase Orders. Please try again.',
  );
  expect(await linesOf('1')).toHaveLength(1);
  expect(companies.currentCompany()).toMatchObject({ orderListRefreshed });
});
