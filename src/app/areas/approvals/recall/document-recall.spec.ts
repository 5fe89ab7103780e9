import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { ReportedError } from '../../../infrastructure/utils/errors';
import { Identity } from '../../../services/account/identity';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import { Photo } from '../../../services/document/photo';
import { UnconfirmedDocuments } from '../../../services/outbox/unconfirmed-documents';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { siteTable } from '../../../services/reference/site';
import { PurchaseOrder, PurchaseOrderLine } from '../../purchase-orders/order/purchase-order';
import { PurchaseOrderStore } from '../../purchase-orders/order/purchase-order-store';
import { Approval, approvalTable } from '../document/approval';
import { ApprovalStore } from '../document/approval-store';
import { MarloApprovalsService } from '../document/marlo-approvals.service';
import { DocumentRecall } from './document-recall';

const ask = vi.fn<(...question: unknown[]) => Promise<boolean>>();
const tell = vi.fn<(...message: unknown[]) => Promise<void>>();
const error = vi.fn();
let companies: MarloCompanyService;
let orders: PurchaseOrderStore;
let approvals: MarloApprovalsService;
let approval: Approval;
let hasOrders: boolean;
let replies: Partial<Record<Endpoint, object | Promise<object>>>;
let sent: Endpoint[];

const line = (id: number, more = {}) => ({
  ...{ id, contractNumber: '1042', contractType: 1, voNumber: 0, itemRef: 'SAND', quantityOrdered: 4 },
  ...{ itemCostRate: 25, itemDiscountTotal: 0, itemPurchaseVatCode: 1, itemVatTotal: 20, rowVersion: 1 },
  ...more,
});
const orderWith = (...details: object[]) => ({
  purchaseOrders: [{ id: 9, poNumber: '0000000012', siteReference: 'Gate 2', rowVersion: 4, details }],
});
const connectionLost = () => {
  throw new Error('The connection was cut');
};

beforeEach(async () => {
  for (const mock of [ask, tell, error]) mock.mockReset();
  hasOrders = true;
  sent = [];
  replies = {
    [Endpoint.getSuppliers]: { suppliers: [] },
    [Endpoint.getVatCodes]: { vatRates: [] },
    [Endpoint.getPurchaseOrders]: orderWith(line(70), line(71)),
    [Endpoint.getContracts]: { contracts: [{ contractNumber: '1042', contractType: 1, variations: [] }] },
    [Endpoint.performApprovalAction]: {},
  };
  const answer = async (endpoint: Endpoint) => {
    sent.push(endpoint);
    return { DispatchCode: 0, statusCode: 0, ...(await replies[endpoint]) };
  };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(answer),
      provideToasts({ error }),
      { provide: MarloAlertService, useValue: { ask, tell } },
    ],
  });
  const database = await openAppDatabase();
  companies = await openCompanies();
  const companyUuid = companies.currentCompany()!.uuid;
  Object.assign(TestBed.inject(MarloIdentityService), { mayUse: () => hasOrders });
  approval = a(Approval, {
    ...{ uuid: 'approval', companyUuid, transactionType: 'P/ORDER', documentSource: 1, sourceDocumentID: 9 },
    ...{ documentNumber: '0000000012', approveListID: 3, approveListRowVersion: 2 },
  });
  await database.executeTogether([
    ...approvalTable.replace([approval]),
    ...siteTable.replace([{ uuid: 'site', companyUuid, siteRef: 'Gate 2' }]),
  ]);
  approvals = TestBed.inject(MarloApprovalsService);
  orders = TestBed.inject(PurchaseOrderStore);
});

const recall = () => TestBed.inject(DocumentRecall).doRecall(approval);
const lastAlert = () => ask.mock.lastCall!.join(' ');

it('returns the latest version of an order to the outbox, including identical lines', async () => {
  await recall();
  const [order] = await orders.getAll();
  expect(order).toMatchObject({
    ...{ purchaseOrderNumber: '0000000012', serverId: 9, siteId: 'site', contractNumber: '1042', contractType: 1 },
    ...{ _wasRecalled: true, _hasBeenSent: false },
    allLines: [{ serverId: '70' }, { serverId: '71' }],
  });
  expect(order!.lines.every(({ contractId }) => contractId === order!.contractId)).toBe(true);
  expect(await approvals.getAll()).toEqual([]);
  expect(lastAlert()).toContain('Document 0000000012 recalled successfully.');
});

it('says that an order has been recalled even if its approval cannot be deleted from the device', async () => {
  vi.spyOn(TestBed.inject(ApprovalStore), 'deleteOne').mockRejectedValue(new ReportedError('disk full'));
  await recall();
  expect(lastAlert()).toContain('recalled successfully');
});

it('keeps a price with fractions of a penny', async () => {
  replies[Endpoint.getPurchaseOrders] = orderWith(line(70, { quantityOrdered: 10_000, itemCostRate: 0.385 }));
  await recall();
  expect(await orders.getAll()).toMatchObject([{ allLines: [{ price: 0.385, netTotal: 3850 }] }]);
});

/** Stores an order that was sent, moved back to the outbox and changed. */
async function saveEditedOrder(): Promise<PurchaseOrder> {
  const companyUuid = companies.currentCompany()!.uuid;
  const changed = a(PurchaseOrderLine, { itemReference: 'SAND', quantity: 5 });
  const order = a(PurchaseOrder, { companyUuid, purchaseOrderNumber: '0000000012', allLines: [changed] });
  await orders.move(await orders.saveOne(withChanges(order, { _hasBeenSent: true })), false);
  return order;
}

it("replaces an edited order in the outbox with the back office's version", async () => {
  const order = await saveEditedOrder();
  const unconfirmed = TestBed.inject(UnconfirmedDocuments);
  await unconfirmed.during([order.uuid], () => Promise.resolve({ isSent: false, reason: '', mayHaveArrived: true }));
  ask.mockResolvedValueOnce(true);
  await recall();
  const lines = [{ serverId: '70' }, { serverId: '71' }];
  const { uuid } = order;
  expect(await orders.getAll()).toMatchObject([{ uuid, rowVersion: 4, _wasMovedManually: false, allLines: lines }]);
  expect(await unconfirmed.getAll()).toEqual(new Set()); // it must have arrived, as it could be recalled
});

it('keeps the version from before the recall if the latest one cannot be downloaded', async () => {
  replies = new Proxy(replies, {
    get: (all, endpoint: string) =>
      Number(endpoint) === Endpoint.getPurchaseOrders && sent.includes(Endpoint.performApprovalAction)
        ? { statusCode: 1 }
        : all[Number(endpoint) as Endpoint],
  });
  await recall();
  expect(await orders.getAll()).toMatchObject([{ _wasRecalled: true, siteId: 'site', allLines: [{}, {}] }]);
  expect(await approvals.getAll()).toEqual([]);
  expect(lastAlert()).toContain('latest version could not be fetched');
});

it('keeps what the user changes in the outbox while the recall is under way, even if it is refused', async () => {
  const editThen = (reply: object) => async () => {
    const [order] = await orders.getAll();
    await orders.saveEdited(withChanges(order!, { note: 'edited' }));
    return reply;
  };
  onRecall({}, editThen(refused()));
  await recall();
  expect(await orders.getAll()).toMatchObject([{ note: 'edited' }]);
  expect(String(error.mock.lastCall![1])).toMatch(/No longer waiting.*It stays there with your changes/s);

  onRecall({}, editThen({}));
  ask.mockResolvedValueOnce(true);
  await recall();
  expect(await orders.getAll()).toMatchObject([{ note: 'edited' }]);
  expect(lastAlert()).toContain('before you change it');
});

it.each<[string, (order: PurchaseOrder) => Promise<unknown>]>([
  ['has added a photo', order => orders.saveEdited(order, [new Photo()])],
  [
    'has edited it and switched to another company',
    async order => {
      await orders.saveEdited(withChanges(order, { note: 'edited' }));
      companies.setCurrentCompanyById(2);
    },
  ],
])('keeps an order whose recall is refused if the user %s meanwhile', async (_, change) => {
  onRecall({}, async () => {
    await change((await orders.getAll())[0]!);
    return refused();
  });
  await recall();
  expect(String(error.mock.lastCall![1])).toContain('It stays there with your changes');
  companies.setCurrentCompanyById(1);
  expect(await orders.getAll()).toHaveLength(1);
});

it('restores an edited order with the photos that the user has added while its recall was refused', async () => {
  await saveEditedOrder();
  const before = await orders.getAll();
  onRecall({}, async () => {
    await orders.saveEdited((await orders.getAll())[0]!, [new Photo()]);
    return refused();
  });
  ask.mockResolvedValueOnce(true);
  await recall();
  expect(await orders.getAll()).toEqual(before);
  expect(await TestBed.inject(MarloAttachmentService).getKeysForDocument(before[0]!.uuid)).toHaveLength(1);
});

it('leaves an edited order in the outbox as it was until it has been recalled', async () => {
  await saveEditedOrder();
  const before = await orders.getAll();
  replies[Endpoint.performApprovalAction] = { statusCode: 1 };
  ask.mockResolvedValueOnce(true);
  await recall();
  expect([error.mock.calls.length, await orders.getAll()]).toEqual([1, before]);

  replies[Endpoint.getPurchaseOrders] = orderWith(line(70), line(71, { contractNumber: '1043' }));
  replies[Endpoint.getContracts] = { contracts: [{ contractNumber: '1043', contractType: 1, variations: [] }] };
  ask.mockResolvedValueOnce(true).mockResolvedValueOnce(false);
  await recall();
  expect(lastAlert()).toContain('Multi-Contract Document');
  expect(await orders.getAll()).toEqual(before);

  replies[Endpoint.performApprovalAction] = {};
  ask.mockResolvedValue(true);
  await recall();
  expect(await orders.getAll()).toMatchObject([{ _hasBeenSent: true, allLines: [{ serverId: '70' }, {}] }]);
});

it('puts the order into the outbox before the recall is answered, since the app may be closed meanwhile', async () => {
  replies[Endpoint.performApprovalAction] = new Promise<object>(() => undefined);
  void recall();
  await vi.waitFor(() => expect(sent).toContain(Endpoint.performApprovalAction));
  expect(await orders.getAll()).toMatchObject([{ _wasRecalled: true, _hasBeenSent: false }]);
});

/** Sets the reply to a recall, and what the back office returns from then on. */
function onRecall(now: Partial<typeof replies>, answer: () => object): void {
  Object.defineProperty(replies, Endpoint.performApprovalAction, {
    get: () => {
      Object.assign(replies, now);
      return answer();
    },
  });
}
const recalledOrder = orderWith(line(70), line(71));
recalledOrder.purchaseOrders[0]!.rowVersion = 5;
const recalled = { [Endpoint.getPurchaseOrders]: recalledOrder, [Endpoint.getApprovals]: { approvals: [] } };
const refused = () => ({ statusCode: 1, statusMessage: 'No longer waiting' });

it('keeps the order if a recall cannot be confirmed, and checks the outcome before sending another one', async () => {
  onRecall({ [Endpoint.getPurchaseOrders]: { statusCode: 1 } }, connectionLost);
  await recall();
  expect(await orders.getAll()).toMatchObject([{ _wasRecalled: true, _hasBeenSent: false, allLines: [{}, {}] }]);
  expect((await approvals.getAll()).length).toBe(1);
  expect(error.mock.lastCall![0]).toBe('Recall Not Confirmed');

  const [kept] = await orders.getAll();
  await orders.saveOne(withChanges(kept!, { note: 'Changed in the outbox' }));
  sent = [];
  await recall();
  expect(lastAlert()).toContain('Any edits you have made');
  expect([sent, (await orders.getAll())[0]!.note]).toEqual([[], 'Changed in the outbox']);

  Object.assign(replies, recalled);
  ask.mockResolvedValueOnce(true);
  await recall();
  expect(sent).not.toContain(Endpoint.performApprovalAction);
  expect(lastAlert()).toContain('recalled successfully');
});

it.each([
  ['the reply is lost', connectionLost],
  ['the request has been sent twice', refused],
])('detects that an order has been recalled even if %s', async (_, answer) => {
  onRecall(recalled, answer);
  await recall();
  expect(await orders.getAll()).toMatchObject([{ _wasRecalled: true, _hasBeenSent: false, rowVersion: 5 }]);
  expect(await approvals.getAll()).toEqual([]);
  expect(lastAlert()).toContain('recalled successfully');
});

it.each([
  ['refused', {}],
  ['too late, since a colleague has recalled the order before', recalled],
])('removes the prepared order again if the recall is %s', async (_, now) => {
  Object.assign(replies, now);
  replies[Endpoint.performApprovalAction] = { DispatchCode: undefined, ...refused() };
  await recall();
  expect(error).toHaveBeenCalledOnce();
  expect(String(error.mock.lastCall![1])).toContain('No longer waiting');
  expect([await orders.getAll(), (await approvals.getAll()).length]).toEqual([[], 1]);
  expect([approvals.isBusy(approval), ask.mock.calls, tell.mock.calls]).toEqual([false, [], []]);
});

it.each([
  ['leaves the orders of the next user alone', 'tom', []],
  ['returns the order to a user who has signed in again', 'sarah', [{ _wasRecalled: true, rowVersion: 5 }]],
])('%s if the reply arrives after a sign-in', async (_, userId, expected) => {
  const identities = TestBed.inject(MarloIdentityService);
  await identities.save(a(Identity, { userId: 'sarah', accessToken: 'old' }));
  const { uuid } = await saveEditedOrder();
  ask.mockResolvedValueOnce(true);
  onRecall(recalled, async () => {
    await identities.save(a(Identity, { userId, accessToken: 'new' }));
    if (userId === 'tom') await orders.deleteAll([uuid]);
    return {};
  });
  await recall();
  expect([await orders.getAll(), error.mock.calls]).toMatchObject([expected, []]);
});

it('names the company whose outbox has the order if the user has switched to another', async () => {
  onRecall({}, () => {
    companies.setCurrentCompanyById(2);
    return {};
  });
  await recall();
  expect(sent.filter(endpoint => endpoint === Endpoint.getPurchaseOrders)).toHaveLength(1);
  expect(ask).not.toHaveBeenCalled();
  expect(String(tell.mock.lastCall![1])).toContain(`Outbox of ${companies.companies()[0]!.name}`);
});

it.each<[string, () => void]>([
  ['the order is missing', () => (replies[Endpoint.getPurchaseOrders] = { purchaseOrders: [] })],
  ['the order has no lines to read', () => (replies[Endpoint.getPurchaseOrders] = { purchaseOrders: [{ id: 9 }] })],
  [
    'its contract is unknown',
    () => (replies[Endpoint.getContracts] = { contracts: [{ contractNumber: '1', contractType: 1 }] }),
  ],
  [
    'its contract is of another type',
    () => (replies[Endpoint.getContracts] = { contracts: [{ contractNumber: '1042', contractType: 2 }] }),
  ],
  ['another company is current', () => companies.setCurrentCompanyById(2)],
  [
    'another company becomes current while the suppliers are fetched',
    () => Object.defineProperty(replies, Endpoint.getSuppliers, { get: () => companies.setCurrentCompanyById(2) }),
  ],
])('sends no recall, stores no order and says why when %s', async (_, prepare) => {
  prepare();
  await recall();
  expect(error).toHaveBeenCalledOnce();
  expect(sent).not.toContain(Endpoint.performApprovalAction);
  companies.setCurrentCompanyById(1);
  expect([await orders.getAll(), (await approvals.getAll()).length]).toEqual([[], 1]);
});

it('asks before recalling an order for several contracts, and does not store it', async () => {
  replies[Endpoint.getPurchaseOrders] = orderWith(line(70), line(71, { contractNumber: '1043' }));
  ask.mockResolvedValueOnce(false);
  await recall();
  expect(lastAlert()).toContain('Multi-Contract Document');
  expect([sent.includes(Endpoint.performApprovalAction), (await approvals.getAll()).length]).toEqual([false, 1]);

  ask.mockResolvedValueOnce(true);
  await recall();
  expect([await orders.getAll(), await approvals.getAll()]).toEqual([[], []]);
  expect(tell).toHaveBeenCalledOnce();
});

it('only sends the recall if the user has no access to purchase orders', async () => {
  hasOrders = false;
  await recall();
  expect(sent).toEqual([Endpoint.performApprovalAction]);
  expect([await approvals.getAll(), tell.mock.calls.length]).toEqual([[], 1]);

  onRecall(recalled, connectionLost); // the document could also have been fully approved
  await recall();
  expect(String(error.mock.lastCall![1])).toContain('Please refresh Approvals');
});
