import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { Contract, ContractVariation, ContractVariationItemReference } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import { Supplier } from '../../../services/reference/supplier';
import { VatRate } from '../../../services/reference/vat-rate';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { PurchaseOrderDownload } from './purchase-order-download';
import type { PurchaseOrderDetailLineFromServer, PurchaseOrderFromServer } from './purchase-order-from-server';
import { PurchaseOrderStore } from './purchase-order-store';

const call = vi.fn<(...request: unknown[]) => Promise<object>>();
let download: PurchaseOrderDownload;
let store: PurchaseOrderStore;
let stored: PurchaseOrder;

const aDetail = (change: Partial<PurchaseOrderDetailLineFromServer> = {}) =>
  ({
    id: 70,
    contractNumber: '1042',
    contractType: 1,
    voNumber: 0,
    itemRef: 'SAND',
    quantityOrdered: 4,
    itemCostRate: 25,
    itemDiscountTotal: 10,
    itemPurchaseVatCode: 1,
    itemVatTotal: 18.01,
    ...change,
  }) as PurchaseOrderDetailLineFromServer;
const answer = (...details: PurchaseOrderDetailLineFromServer[]) => {
  const order = { id: 9, poNumber: '0000000012', supplierRef: 'NEWACC', note: 'there', rowVersion: 4, details };
  call.mockResolvedValue({ statusCode: 0, purchaseOrders: [order] });
  return order as unknown as PurchaseOrderFromServer;
};

beforeEach(async () => {
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), { provide: MarloRelayService, useValue: { call } }],
  });
  await openAppDatabase();
  const company = a(Company, { uuid: 'company', id: 5, purchaseOrderAuthLimit: 100, vatCodesRefreshed: 'today' });
  TestBed.inject(MarloCompanyService).setCurrentCompany(company);
  const rate = a(VatRate, { vatCode: 1, vatRatePercentage: 20 });
  vi.spyOn(TestBed.inject(MarloVatRateService), 'getAll').mockResolvedValue([rate]);
  const supplier = a(Supplier, { id: '31' });
  vi.spyOn(TestBed.inject(MarloSupplierService), 'getOneByAccountReference').mockResolvedValue(supplier);
  // The order itself uses the whole estimate of its item.
  const item = a(ContractVariationItemReference, {
    itemReference: 'SAND',
    estimatedTotalCost: 90,
    previousCost: 90,
  });
  const variation = a(ContractVariation, { itemReferences: [item] });
  vi.spyOn(TestBed.inject(MarloContractService), 'getVariationByNumber').mockResolvedValue(variation);

  const contract = a(Contract, { uuid: 'contract', contractNumber: '1042', contractType: 1 });
  await TestBed.inject(MarloContractService).saveOne(contract);

  store = TestBed.inject(PurchaseOrderStore);
  download = TestBed.inject(PurchaseOrderDownload);
  const line = a(PurchaseOrderLine, { serverId: '70', quantity: 1, text: 'here' });
  stored = await store.saveOne(
    a(PurchaseOrder, {
      companyUuid: 'company',
      contractId: 'contract',
      contractNumber: '1042',
      contractType: 1,
      variationNumber: 0,
      purchaseOrderNumber: '0000000012',
      serverId: 9,
      supplierId: '30',
      note: 'here',
      allLines: [line],
    }),
  );
});

it('updates an order to the latest version', async () => {
  answer(aDetail());
  const latest = await download.refreshValuesFromServer(stored);
  expect(call).toHaveBeenCalledWith(Endpoint.getPurchaseOrders, { companyId: 5, purchaseOrderId: 9 }, {});
  expect(latest).toMatchObject({
    uuid: stored.uuid,
    supplierId: '31',
    note: 'there',
    rowVersion: 4,
    _isOverLimit: true,
  });
  expect(latest.allLines).toMatchObject([
    {
      uuid: stored.allLines[0]!.uuid,
      netTotal: 90,
      serverNetTotal: 90,
      vatAmount: 18,
      grossTotal: 108,
      serverGrossTotal: 108,
    },
  ]);
  expect(latest.lines[0]!._costExceedsEstimate).toBe(false);
  expect(await store.getOne(stored.uuid)).toMatchObject({ note: 'there', allLines: [{ grossTotal: 108 }] });
});

it.each([
  ['another one', 'OLDACC', ''],
  ['the same', 'NEWACC', '30'],
])('shows no wrong supplier if the back office names %s that is not on the device', async (_, former, supplierId) => {
  vi.spyOn(TestBed.inject(MarloSupplierService), 'getOneByAccountReference').mockResolvedValue(null);
  const order = await store.saveOne(withChanges(stored, { supplierAccountReference: former }));
  answer(aDetail());
  const latest = await download.refreshValuesFromServer(order);
  expect(latest).toMatchObject({ supplierId, supplierAccountReference: 'NEWACC' });
});

it('keeps an order that was edited while its latest version was being downloaded', async () => {
  const latest = answer(aDetail());
  call.mockImplementationOnce(async () => {
    await store.saveEdited(withChanges(stored, { note: 'edited' }));
    return { statusCode: 0, purchaseOrders: [latest] };
  });
  await expect(download.refreshValuesFromServer(stored)).rejects.toThrow('Your changes have been kept');
  expect(await store.getOne(stored.uuid)).toMatchObject({ note: 'edited' });
});

it("keeps the back office's VAT amount if the VAT rate is unknown", async () => {
  answer(aDetail({ itemPurchaseVatCode: 8 }));
  const { lines } = await download.refreshValuesFromServer(stored);
  expect(lines).toMatchObject([{ netTotal: 90, vatAmount: 18.01, grossTotal: 108.01 }]);
});

it('reads prices as the back office has them, and stores nothing if one cannot be read', async () => {
  const refreshWith = (itemCostRate: unknown, quantityOrdered = 4) => {
    answer(aDetail({ itemCostRate: itemCostRate as number, quantityOrdered }));
    return download.refreshValuesFromServer(stored);
  };
  expect((await refreshWith('1,234.50')).lines).toMatchObject([{ price: 1234.5, netTotal: 4928 }]);
  expect((await refreshWith(0.385, 10_000)).lines).toMatchObject([{ price: 0.385, netTotal: 3840 }]);
  for (const unreadable of [null, '', 'on request'])
    await expect(refreshWith(unreadable)).rejects.toThrow('Brimley sent no valid price');
  expect(await store.getOne(stored.uuid)).toMatchObject({ allLines: [{ price: 0.385 }] });
});

it('moves the order to its contract in the back office, or leaves it unchanged if that is unknown', async () => {
  const charged = { contractId: 'contract', variationNumber: 0, itemReference: 'BLOCK' };
  const unsent = a(PurchaseOrderLine, charged);
  const order = await store.saveOne(withChanges(stored, { allLines: [...stored.allLines, unsent] }));
  const elsewhere = aDetail({ contractNumber: '1050', contractType: 2, voNumber: 3 });
  const contractsOfTypes = (...types: number[]) =>
    call.mockResolvedValueOnce({
      statusCode: 0,
      contracts: types.map(contractType => ({ contractNumber: '1050', contractType, variations: [] })),
    });
  const orderWith = (...details: PurchaseOrderDetailLineFromServer[]) =>
    call.mockResolvedValueOnce({ statusCode: 0, purchaseOrders: [{ id: 9, details }] });

  orderWith(elsewhere);
  contractsOfTypes(1);
  await expect(download.refreshValuesFromServer(order)).rejects.toThrow("Brimley didn't return Contract 1050");
  expect(await store.getOne(order.uuid)).toMatchObject({ contractNumber: '1042', allLines: [{ text: 'here' }, {}] });

  orderWith(elsewhere);
  contractsOfTypes(1, 2);
  const moved = await download.refreshValuesFromServer(order);
  const contract = await TestBed.inject(MarloContractService).getOneByNumberAndType({
    contractNumber: '1050',
    contractType: 2,
  });
  const booking = { contractId: contract!.uuid, contractNumber: '1050', contractType: 2, variationNumber: 3 };
  expect(moved).toMatchObject(booking);
  expect(moved.lines).toMatchObject([
    { ...booking, serverId: '70', itemReference: 'SAND', _needsAttention: false },
    { ...booking, serverId: null, itemReference: '', _needsAttention: true },
  ]);

  // An order for two contracts keeps its own, while each of its lines has the one from the back office.
  orderWith(elsewhere, aDetail({ id: 71 }));
  const own = { contractId: 'contract', contractNumber: '1042', contractType: 1, variationNumber: 0 };
  const split = await download.refreshValuesFromServer(order);
  expect(split).toMatchObject(own);
  expect(split.lines.filter(({ serverId }) => serverId)).toMatchObject([booking, own]);
});

it.each([null, undefined, 0])(
  'finds the contract by its number if the back office names its type as %s',
  async none => {
    answer(aDetail({ contractType: none as null }));
    const latest = await download.refreshValuesFromServer(stored);
    expect(latest.lines).toMatchObject([{ serverId: '70', contractId: 'contract', contractType: 1 }]);
  },
);

it('stays with its contract if another one has the same number and the back office names no type', async () => {
  const minorWork = { contractNumber: '1042', contractType: 3 } as const;
  await TestBed.inject(MarloContractService).saveOne(a(Contract, { uuid: 'minor', ...minorWork }));
  const order = await store.saveOne(withChanges(stored, { contractId: 'minor', ...minorWork }));
  answer(aDetail({ contractType: null }));
  const latest = await download.refreshValuesFromServer(order);
  expect(latest).toMatchObject({ contractId: 'minor', contractType: 3, lines: [{ contractId: 'minor' }] });
});

it('fetches a missing contract even if a quotation on the device has its number', async () => {
  const quotation = { contractNumber: '1050', contractType: 1, projectStatus: 2 } as const;
  await TestBed.inject(MarloContractService).saveOne(a(Contract, { uuid: 'quotation', ...quotation }));
  const refreshWith = (...contracts: object[]) => {
    const purchaseOrders = [{ id: 9, details: [aDetail({ contractNumber: '1050' })] }];
    call.mockResolvedValueOnce({ statusCode: 0, purchaseOrders }).mockResolvedValueOnce({ statusCode: 0, contracts });
    return download.refreshValuesFromServer(stored);
  };
  expect(await refreshWith(quotation)).toMatchObject({ contractId: 'quotation' });
  const { contractId } = await refreshWith(quotation, { ...quotation, projectStatus: 3 });
  expect(await TestBed.inject(MarloContractService).getOne(contractId)).toMatchObject({ projectStatus: 3 });
});

it('changes nothing if the order no longer exists or the user has switched to another company', async () => {
  call.mockResolvedValue({ statusCode: 0, purchaseOrders: [] });
  const refresh = () => download.refreshValuesFromServer(stored);
  await expect(refresh()).rejects.toThrow("Brimley didn't return a matching document");
  answer(aDetail());
  const refreshing = refresh();
  const companies = TestBed.inject(MarloCompanyService);
  const company = companies.currentCompany()!;
  companies.setCurrentCompany(new Company());
  await expect(refreshing).rejects.toThrow();
  call.mockClear();
  await expect(refresh()).rejects.toThrow();
  expect(call).not.toHaveBeenCalled(); // the other company may have an order of the same id
  companies.setCurrentCompany(company);
  expect(await store.getOne(stored.uuid)).toMatchObject({ note: 'here' });
});
