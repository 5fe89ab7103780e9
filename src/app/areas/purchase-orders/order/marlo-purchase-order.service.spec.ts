import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { type Html, htmlAsText } from '../../../infrastructure/utils/html';
import { ReportedError } from '../../../infrastructure/utils/errors';
import { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import { MarloTabsService } from '../../../services/document/marlo-tabs.service';
import { Photo } from '../../../services/document/photo';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { Contract, ContractVariation, ContractVariationItemReference } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import { VatRate } from '../../../services/reference/vat-rate';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { MarloPurchaseOrderService } from './marlo-purchase-order.service';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { PurchaseOrderNumbers } from './purchase-order-numbers';
import { PurchaseOrderStore } from './purchase-order-store';

const ask = vi.fn<MarloAlertService['ask']>();
const call = vi.fn<MarloRelayService['call']>();
let orders: MarloPurchaseOrderService;
let store: PurchaseOrderStore;

const aCompany = (change: Partial<Company>) => Object.assign(new Company(), { uuid: 'company', id: 5 }, change);
const anOrder = (change: Partial<PurchaseOrder>) =>
  Object.assign(new PurchaseOrder(), { companyUuid: 'company' }, change);
const beIn = (change: Partial<Company>) => TestBed.inject(MarloCompanyService).setCurrentCompany(aCompany(change));

beforeEach(async () => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      { provide: MarloAlertService, useValue: { ask } },
      { provide: MarloRelayService, useValue: { call } },
    ],
  });
  await openAppDatabase();
  orders = TestBed.inject(MarloPurchaseOrderService);
  store = TestBed.inject(PurchaseOrderStore);
  beIn({});
});

it('opens an order with its lines and photos, or keeps the current one open if they cannot be read', async () => {
  const saved = await store.saveOne(anOrder({ allLines: [a(PurchaseOrderLine, { description: 'Sand' })] }));
  const photos = [new Photo()];
  const read = vi.spyOn(TestBed.inject(MarloAttachmentService), 'getKeysForDocument').mockResolvedValue(photos);
  await orders.setCurrent(saved);
  expect(orders.currentPurchaseOrder()!.lines).toMatchObject([{ description: 'Sand' }]);
  expect(orders.document()!.photos).toBe(photos);

  read.mockRejectedValue(new Error('disk'));
  await expect(orders.setCurrent(anOrder({}))).rejects.toThrow('disk');
  expect(orders.document()).toMatchObject({ uuid: saved.uuid, photos });
});

it('creates an order for the default contract, with the address of its site if it has one', async () => {
  const contract = a(Contract, {
    contractNumber: '1007',
    siteReference: 'YARD',
    postCode: 'EX1 1AA',
  });
  const find = vi.spyOn(TestBed.inject(MarloContractService), 'getOne').mockResolvedValue(contract);
  beIn({ defaultContractId: contract.uuid, defaultPurchaseOrderCheckedStatus: DefaultCheckedStatus.yes });
  expect(await orders.create()).toMatchObject({
    companyUuid: 'company',
    checkedStatus: true,
    contractId: contract.uuid,
    contractNumber: '1007',
    siteReference: 'YARD',
    addressPostCode: 'EX1 1AA',
    variationNumber: null,
    _isDirty: false,
  });
  find.mockResolvedValue(withChanges(contract, { siteReference: '' }));
  expect(await orders.create()).toMatchObject({ contractNumber: '1007', addressPostCode: '' });
  find.mockResolvedValue(null);
  expect(await orders.create()).toMatchObject({ contractId: '' });
});

it('marks an order as changed, and as over the limit once it exceeds that', async () => {
  beIn({ purchaseOrderAuthLimit: 100 });
  await orders.setCurrent(
    anOrder({
      allLines: [
        a(PurchaseOrderLine, { grossTotal: 99.99 }),
        a(PurchaseOrderLine, { grossTotal: 50, isDeleted: true }),
      ],
    }),
  );
  const opened = orders.currentPurchaseOrder()!;
  orders.document()!.edit({ note: '' });
  expect(orders.currentPurchaseOrder()).toBe(opened);
  const flags = () => [orders.currentPurchaseOrder()!._isDirty, orders.currentPurchaseOrder()!._isOverLimit];
  orders.document()!.edit({ note: 'Gate 4' });
  expect(flags()).toEqual([true, false]);
  orders.edit(order => void order.allLines.push(a(PurchaseOrderLine, { grossTotal: 0.01 })));
  expect(flags()).toEqual([true, false]);
  orders.edit(order => void order.allLines.push(a(PurchaseOrderLine, { grossTotal: 0.01 })));
  expect(flags()).toEqual([true, true]);
  expect(orders.document()).toMatchObject({ canSave: true, note: { text: 'Gate 4' } });
  expect(opened).toMatchObject({ note: '', _isDirty: false });
});

it('checks all lines of an item against its estimate again when one is added, changed or removed', async () => {
  const items = ['SAND', 'GRIT'].map(itemReference =>
    a(ContractVariationItemReference, { itemReference, estimatedTotalQuantity: 10, previousQty: 4 }),
  );
  const variation = a(ContractVariation, { itemReferences: items });
  vi.spyOn(TestBed.inject(MarloContractService), 'getVariationByNumber').mockResolvedValue(variation);
  vi.spyOn(TestBed.inject(MarloVatRateService), 'getAll').mockResolvedValue([a(VatRate)]);
  const aLineOf = (itemReference: string, quantity: number) =>
    a(PurchaseOrderLine, { variationNumber: 0, itemReference, quantity });
  const [first, second, grit] = [aLineOf('SAND', 5), aLineOf('SAND', 3), aLineOf('GRIT', 5)];
  const marks = () => orders.currentPurchaseOrder()!.allLines.map(line => line._qtyExceedsEstimate);
  await orders.setCurrent(anOrder({ allLines: [first, grit] }));

  await orders.putLine(second);
  expect(marks()).toEqual([true, false, true]);
  await orders.putLine(withChanges(second, { itemReference: 'GRIT' }));
  expect(marks()).toEqual([false, true, true]);
  await orders.putLine(withChanges(grit, { isDeleted: true }));
  expect(marks()).toEqual([false, false, false]);
});

it('counts what the back office has booked for a line on the item that it was booked to', async () => {
  const items = ['SAND', 'GRIT'].map(itemReference =>
    a(ContractVariationItemReference, { itemReference, estimatedTotalQuantity: 10, previousQty: 10 }),
  );
  const variation = a(ContractVariation, { itemReferences: items });
  vi.spyOn(TestBed.inject(MarloContractService), 'getVariationByNumber').mockResolvedValue(variation);
  const sand = a(PurchaseOrderLine, { variationNumber: 0, itemReference: 'SAND', quantity: 10 });
  const recalled = withChanges(sand, { bookedVariationNumber: 0, bookedItemReference: 'SAND', serverQty: 10 });
  const marks = () => orders.currentPurchaseOrder()!.lines.map(line => line._qtyExceedsEstimate);
  await orders.setCurrent(anOrder({ allLines: [recalled] }));

  await orders.putLine(withChanges(recalled, { itemReference: 'GRIT', quantity: 1 }));
  expect(marks()).toEqual([true]);
  await orders.putLine(recalled);
  expect(marks()).toEqual([false]);
  await orders.putLine(withChanges(recalled, { isDeleted: true }));
  await orders.putLine(withChanges(sand, { uuid: 'entered again' }));
  expect(marks()).toEqual([false]);
});

describe('leaving', () => {
  it('asks nothing when nothing has changed', async () => {
    await orders.setCurrent(anOrder({}));
    expect(await orders.mayLeave()).toBe(true);
    expect(ask).not.toHaveBeenCalled();
  });

  it('asks once, keeps the changes on "Cancel", and restores the opened order on "Discard"', async () => {
    await orders.setCurrent(anOrder({ _isNew: false, note: 'old' }));
    orders.edit(order => void (order.note = 'new'));
    ask.mockResolvedValueOnce(false);
    expect(await Promise.all([orders.mayLeave(), orders.document()!.mayLeave()])).toEqual([false, false]);
    expect(ask.mock.calls.map(([header, , agree]) => [header, agree])).toEqual([['Unsaved Changes', 'Discard']]);
    expect(orders.currentPurchaseOrder()).toMatchObject({ note: 'new', _isDirty: true });

    ask.mockResolvedValueOnce(true);
    expect(await orders.mayLeave()).toBe(true);
    expect(orders.currentPurchaseOrder()).toMatchObject({ note: 'old', _isDirty: false });
    expect(call).not.toHaveBeenCalled();
  });

  it.each([
    ['its reserved number', (order: PurchaseOrder) => void (order.note = 'new'), true],
    ['another number', (order: PurchaseOrder) => void (order.purchaseOrderNumber = '77'), false],
  ])(
    'releases the reserved number of a new order with %s, and leaves even if that fails',
    async (_, change, isTold) => {
      beIn({ generatePurchaseOrderNumbers: true });
      ask.mockResolvedValue(true);
      call.mockRejectedValue(new ReportedError('No network connection'));
      await orders.setCurrent(await orders.create('0000000012'));
      orders.edit(change);
      expect(await orders.mayLeave()).toBe(true);
      const [header, message] = ask.mock.calls[0]!;
      expect(header).toBe('Delete Purchase Order?');
      expect(String(message).includes('release the P/O Number first')).toBe(isTold);
      const request = { companyId: 5, poNumber: '0000000012' };
      expect(call).toHaveBeenCalledExactlyOnceWith(Endpoint.releasePurchaseOrderNumber, request, expect.anything());
    },
  );
});

describe('saving', () => {
  const toasts = { success: vi.fn(), warning: vi.fn<MarloToastsService['warning']>(), error: vi.fn() };
  const close = vi.fn(() => Promise.resolve());
  const numbered = {
    ...{ purchaseOrderNumber: '0000000012', contractId: 'contract', variationNumber: 0, supplierId: '7' },
    allLines: [a(PurchaseOrderLine, { grossTotal: 150 })],
  };
  const getNumber = () => vi.spyOn(TestBed.inject(PurchaseOrderNumbers), 'getNextPurchaseOrderNumber');

  async function change(order: Partial<PurchaseOrder>): Promise<PurchaseOrder> {
    await orders.setCurrent(anOrder(order));
    orders.edit(draft => void (draft.note = 'Gate 4'));
    return orders.currentPurchaseOrder()!;
  }

  beforeEach(() => {
    for (const [mode, show] of Object.entries(toasts))
      vi.spyOn(TestBed.inject(MarloToastsService), mode as keyof typeof toasts).mockImplementation(show);
    vi.spyOn(TestBed.inject(MarloTabsService), 'close').mockImplementation(close);
  });

  it('saves order, photos and limit flag only once, however often "Save" is tapped, and closes', async () => {
    const write = vi.spyOn(store, 'saveEdited');
    const { uuid } = await change(numbered);
    const photos = [new Photo()];
    orders.document()!.edit({ photos });
    beIn({ purchaseOrderAuthLimit: 100 }); // lowered since the last edit
    await Promise.all([orders.validateAndSave(), orders.document()!.save()]);
    expect(await orders.mayLeave()).toBe(true);

    expect(write).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ uuid }), photos);
    expect(await store.getOne(uuid)).toMatchObject({ note: 'Gate 4', _isNew: false, _isOverLimit: true });
    expect(toasts.success).toHaveBeenCalledWith('All Done!', 'Purchase Order 0000000012 saved successfully');
    expect([close.mock.calls.length, ask.mock.calls.length]).toEqual([1, 0]);
    expect(orders.document()).toMatchObject({ hasChanges: false });
  });

  it('keeps the order open if it is invalid or cannot be written', async () => {
    await change({ ...numbered, supplierId: '' });
    await orders.validateAndSave();
    expect(toasts.error).toHaveBeenCalledWith('Purchase Order Invalid', 'Please check all tabs for errors');

    await change(numbered);
    vi.spyOn(store, 'saveEdited').mockRejectedValue(new ReportedError('database or disk is full'));
    await orders.validateAndSave();
    expect(orders.currentPurchaseOrder()).toMatchObject({ _isDirty: true, _isNew: true });
    expect([close.mock.calls.length, toasts.success.mock.calls.length]).toEqual([0, 0]);
  });

  it('keeps changes that are made while the order is being written, and stays open', async () => {
    const { uuid } = await change(numbered);
    const write = store.saveEdited.bind(store);
    vi.spyOn(store, 'saveEdited').mockImplementation((...given) => {
      orders.edit(order => void (order.note = 'Gate 5'));
      return write(...given);
    });
    await orders.validateAndSave();
    expect(orders.currentPurchaseOrder()).toMatchObject({ note: 'Gate 5', _isDirty: true, _isNew: false });
    expect(await store.getOne(uuid)).toMatchObject({ note: 'Gate 4' });
    expect(close).not.toHaveBeenCalled();
  });

  it('requests a number from the back office, and saves nothing without one', async () => {
    beIn({ generatePurchaseOrderNumbers: true });
    const { uuid } = await change({ ...numbered, purchaseOrderNumber: '' });
    const reserve = getNumber().mockResolvedValueOnce(null);
    ask.mockResolvedValueOnce(false).mockResolvedValue(true);
    await orders.validateAndSave();
    await orders.validateAndSave();
    expect([reserve.mock.calls.length, await store.getOne(uuid), close.mock.calls.length]).toEqual([1, null, 0]);

    reserve.mockResolvedValue('0000000013');
    await orders.validateAndSave();
    expect(await store.getOne(uuid)).toMatchObject({ purchaseOrderNumber: '0000000013', _originalPoNumber: '' });
    expect(close).toHaveBeenCalledTimes(1);
  });

  it('warns about what the saved order still needs before it can be sent', async () => {
    beIn({ checkingPurchaseOrdersAllowed: true, defaultPurchaseOrderCheckedStatus: DefaultCheckedStatus.no });
    await change({ ...numbered, purchaseOrderNumber: ' ', _emailRequested: true, emailAddress: 'a@b.uk' });
    await orders.validateAndSave();
    const [title, details] = toasts.warning.mock.calls[0]!;
    expect([title, htmlAsText(details as Html)]).toEqual([
      'Saved, but...',
      "You'll need to assign a Purchase Order Number before you can send it.\n\nThe Purchase Order must be marked as Checked in order to be sent via email",
    ]);
    expect(close).toHaveBeenCalledTimes(1);
  });
});
