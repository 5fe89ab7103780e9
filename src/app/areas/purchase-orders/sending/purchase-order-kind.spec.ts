import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { ReportedError } from '../../../infrastructure/utils/errors';
import type { Html } from '../../../infrastructure/utils/html';
import { Identity } from '../../../services/account/identity';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloTabsService } from '../../../services/document/marlo-tabs.service';
import { Photo } from '../../../services/document/photo';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { Contract, ContractVariation, ContractVariationItemReference } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { PurchaseOrderStore } from '../order/purchase-order-store';
import { PurchaseOrderKind } from './purchase-order-kind';

const vatRates = vi.fn<() => object>();
const asked = vi.fn<(endpoint: Endpoint, body: unknown) => void>();
const tell = vi.fn<(title: string, details?: Html | string) => void>();
const ask = vi.fn<() => Promise<boolean>>();
let companies: MarloCompanyService;
let kind: PurchaseOrderKind;
let store: PurchaseOrderStore;

beforeEach(async () => {
  asked.mockReset();
  const contracts: object[] = [1, 2].map(contractType => ({
    contractNumber: '1042',
    contractType,
    clientName: `of ${contractType}`,
  }));
  contracts.push({ contractNumber: '1043', contractType: 1, projectStatus: 2, clientName: 'of a quotation' });
  const answer = (endpoint: Endpoint, body: unknown) => {
    asked(endpoint, body);
    if (endpoint === Endpoint.getVatCodes) return { statusCode: 0, ...vatRates() };
    return { DispatchCode: 0, statusCode: 0, contracts };
  };
  const loader = { during: (_: string, work: () => unknown) => work() };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(answer),
      { provide: MarloLoaderService, useValue: loader },
      provideToasts({ error: tell }),
      { provide: MarloAlertService, useValue: { ask } },
    ],
  });
  await openAppDatabase();
  companies = await openCompanies({ purchaseOrderAuthLimit: 500, warnIfExceedEstimatedQuantity: true });
  kind = TestBed.inject(PurchaseOrderKind);
  store = TestBed.inject(PurchaseOrderStore);
});

const anOrder = (change: Partial<PurchaseOrder>, ...totals: number[]) =>
  Object.assign(new PurchaseOrder(), { companyUuid: companies.currentCompany()!.uuid }, change, {
    allLines: totals.map(grossTotal => a(PurchaseOrderLine, { grossTotal })),
  });

it('opens the stored version of an order, even if the list still shows an older one', async () => {
  vi.spyOn(TestBed.inject(MarloTabsService), 'open').mockResolvedValue();
  const order = anOrder({}, 10, 20);
  const listed = await store.saveOne(withChanges(order, { allLines: order.allLines.slice(1) }));
  await store.saveOne(order);
  await kind.open(listed);
  expect(TestBed.inject(MarloPurchaseOrderService).currentPurchaseOrder()!.lines).toHaveLength(2);
});

it('stores a changed limit for the company that sent the orders, and marks the orders above it', async () => {
  const company = companies.currentCompany()!;
  await store.saveOne(anOrder({ uuid: 'above' }, 60.05, 40));
  await store.saveOne(anOrder({ uuid: 'at it', _isOverLimit: true }, 60, 40));
  await store.saveOne(anOrder({ uuid: 'sent', _hasBeenSent: true }, 600));
  const marks = async () => {
    companies.setCurrentCompanyById(1);
    const listed = (await kind.list(false)).filter(({ needsAttention }) => needsAttention);
    const stored = (await store.getAll({ sent: false })).filter(order => order._isOverLimit);
    return [listed.map(({ document }) => document.uuid), stored.map(({ uuid }) => uuid)];
  };
  companies.setCurrentCompanyById(2); // as a tapped notification does

  const reason = await kind.explainRefusal({ statusMessage: 'AUTH LIMIT CHANGED', newLimit: '100' }, company);
  expect(String(reason)).toContain('your <em>Authorisation Limit</em> has changed');
  expect(companies.companies().map(({ purchaseOrderAuthLimit }) => purchaseOrderAuthLimit)).toEqual([100, 0]);
  expect(await marks()).toEqual([['above'], ['above']]);

  // The office has removed the limit.
  await companies.editCurrentCompany(draft => void (draft.purchaseOrderAuthLimit = 0));
  expect(await marks()).toEqual([[], []]);
});

it('lists the orders even if their new marks cannot be stored', async () => {
  await store.saveOne(anOrder({}, 600));
  vi.spyOn(store, 'saveLimitMarks').mockRejectedValue(new ReportedError('disk full'));
  expect(await kind.list(false)).toMatchObject([{ needsAttention: true }]);
});

it('sends nothing without VAT rates, and unchecks an order whose VAT takes it above the limit', async () => {
  const header = { purchaseOrderNumber: '1', contractId: 'contract', variationNumber: 0, supplierId: '7' };
  const checked = anOrder({ ...header, checkedStatus: true });
  const charges = [{ vatCode: 1 }, { vatCode: 99 }].map(charge =>
    Object.assign(new PurchaseOrderLine(), charge, { netTotal: 240, grossTotal: 240 }),
  );
  const order = await store.saveOne(Object.assign(checked, { allLines: charges }));
  vatRates.mockReturnValue({ statusCode: 1, statusMessage: 'The books are closed' });
  expect(await kind.prepare([order], true)).toBeUndefined();
  expect(tell.mock.calls.map(texts => texts.join(': '))).toEqual([
    expect.stringMatching(/^Can't Send: The VAT Rates could not be downloaded.*The books are closed/s),
  ]);

  vatRates.mockReturnValue({ vatRates: [{ vatCode: 1, vatRatePercentage: 20 }] });
  ask.mockResolvedValue(true);
  const prepared = await kind.prepare([order], true);
  const lines = [
    { vatAmount: 48, grossTotal: 288 },
    { vatAmount: 0, grossTotal: 240 }, // a code that the back office has no rate for
  ];
  const expected = { checkedStatus: false, _isOverLimit: true, allLines: lines };
  expect(prepared).toMatchObject([expected]);
  expect(await store.getOne(order.uuid)).toMatchObject(expected);
  expect(ask).toHaveBeenCalledOnce();
});

it('checks orders against the latest estimates, counting only what is being sent or has just been sent', async () => {
  const contracts = TestBed.inject(MarloContractService);
  const estimate = async (estimatedTotalQuantity: number) => {
    const itemReferences = [
      a(ContractVariationItemReference, { itemReference: 'SAND', estimatedTotalQuantity, previousQty: 0 }),
    ];
    const variations = [a(ContractVariation, { itemReferences })];
    const variationsRefreshed = new Date().toISOString();
    await contracts.saveOne(a(Contract, { uuid: 'contract', contractNumber: '1042', variations, variationsRefreshed }));
  };
  const raise = (purchaseOrderNumber: string) => {
    const header = { purchaseOrderNumber, contractId: 'contract', variationNumber: 0, supplierId: '7' };
    const line = { contractId: 'contract', variationNumber: 0, itemReference: 'SAND', quantity: 6 };
    return store.saveOne(Object.assign(anOrder(header), { allLines: [a(PurchaseOrderLine, line)] }));
  };
  const [first, second] = [await raise('1'), await raise('2')];
  const maySend = async (...orders: PurchaseOrder[]) => !!(await kind.prepare(orders, orders.length === 1));

  await estimate(10);
  expect([await maySend(first, second), await maySend(first), await maySend(second)]).toEqual([false, true, true]);
  asked.mockImplementationOnce(() => {
    throw new ReportedError('No network connection');
  });
  await kind.followUp([first], companies.currentCompany()!);
  expect(await maySend(second)).toBe(false);
  await estimate(10);
  expect(await maySend(second)).toBe(true);

  await estimate(5);
  expect(await maySend(first)).toBe(false);
  expect(String(tell.mock.lastCall)).toContain('exceeds the originally estimated quantity');
  expect((await store.getOne(first.uuid))!.lines[0]!._qtyExceedsEstimate).toBe(true);
});

it('sends photos for the supplier of their order, even if that is not on the device', async () => {
  await TestBed.inject(MarloIdentityService).save(a(Identity, { userId: 'sarah' }));
  const photo = a(Photo, { imageData: 'data:image/jpeg;base64,/9j/' });
  const order = await store.saveOne(anOrder({ supplierId: '30', supplierAccountReference: 'NEWACC' }), [photo]);
  const request = await kind.createRequest([order], companies.currentCompany()!);
  expect(request).toMatchObject({ photoData: [{ supplierReference: 'NEWACC' }] });
});

it('downloads the contracts of sent orders again', async () => {
  const contracts = TestBed.inject(MarloContractService);
  for (const contractType of [1, 2] as const)
    await contracts.saveOne(a(Contract, { uuid: `contract ${contractType}`, contractNumber: '1042', contractType }));
  const company = companies.currentCompany()!;
  const orders = ['contract 2', 'contract 2', 'unknown'].map(contractId => anOrder({ contractId }));
  await kind.followUp(orders, company);
  const request: unknown = expect.objectContaining({ companyId: 1, contractNumber: '1042' });
  expect(asked.mock.calls).toEqual([
    [Endpoint.getContracts, request],
    [Endpoint.getContracts, request],
  ]);
  expect((await contracts.getAll()).map(({ clientName }) => clientName)).toEqual(['', 'of 2']);

  companies.setCurrentCompanyById(2);
  await kind.followUp(orders, company);
  expect(asked).toHaveBeenCalledTimes(2);
});

it.each([
  ['a quotation has its number', { contractNumber: '1043', contractType: 1 }],
  ['it was stored without a type and several have its number', { contractNumber: '1042' }],
] as const)('keeps the contract of a sent order if %s', async (_, fields) => {
  const contracts = TestBed.inject(MarloContractService);
  await contracts.saveOne(a(Contract, { uuid: 'contract', clientName: 'its own', ...fields }));
  await kind.followUp([anOrder({ contractId: 'contract' })], companies.currentCompany()!);
  expect((await contracts.getAll()).map(({ clientName }) => clientName)).toEqual(['its own']);
});
