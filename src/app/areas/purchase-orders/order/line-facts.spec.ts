import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { ReportedError } from '../../../infrastructure/utils/errors';
import { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloVatRatePickListService } from '../../../services/reference/marlo-vat-rate-pick-list.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import { PickListRefreshPackage } from '../../../services/reference/pick-list-refresh-package';
import { VatRate } from '../../../services/reference/vat-rate';
import { LineFactsLoader } from './line-facts';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { PurchaseOrderStore } from './purchase-order-store';

const contractId = 'contract';
const aLine = (change: Partial<PurchaseOrderLine> = {}) =>
  Object.assign(
    new PurchaseOrderLine(),
    { contractId, variationNumber: 0, itemReference: 'SAND', quantity: 1, netTotal: 10 },
    change,
  );
const anOrder = (...allLines: PurchaseOrderLine[]) =>
  a(PurchaseOrder, { companyUuid: 'company', contractId, allLines });

beforeEach(async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  await openAppDatabase();
  TestBed.inject(MarloCompanyService).setCurrentCompany(a(Company, { uuid: 'company' }));
});

const storedRates = () =>
  vi.spyOn(TestBed.inject(MarloVatRateService), 'getAll').mockResolvedValue([a(VatRate, { vatCode: 1 })]);

it('adds up what other unsent orders and the other lines of this one use of each item', async () => {
  storedRates();
  const store = TestBed.inject(PurchaseOrderStore);
  await store.saveOne(
    anOrder(aLine(), aLine({ netTotal: 12.5 }), aLine({ itemReference: 'GRIT' }), aLine({ isDeleted: true })),
  );
  const booked = { bookedContractId: contractId, bookedVariationNumber: 0, bookedItemReference: 'SAND' };
  await store.saveOne(anOrder(aLine({ ...booked, netTotal: 50, serverNetTotal: 45, quantity: 5, serverQty: 5 })));
  await store.saveOne(anOrder(aLine({ variationNumber: 1 })));
  await store.saveOne(Object.assign(anOrder(aLine()), { _hasBeenSent: true }));
  await store.saveOne(anOrder(aLine({ contractId: 'another' })));

  const [line, sibling] = [aLine(), aLine({ netTotal: 2 })];
  const order = anOrder(line, sibling, aLine({ variationNumber: 1 }));
  await store.saveOne(order); // what is stored of the open order itself does not count
  const { elsewhere } = await TestBed.inject(LineFactsLoader).factsFor(order, line);
  expect(Object.fromEntries(elsewhere)).toEqual({
    SAND: { quantity: 3, cost: 29.5 },
    GRIT: { quantity: 1, cost: 10 },
  });
});

it('downloads VAT rates unless that has been done since the last clean-up, and returns whether it did', async () => {
  storedRates(); // a clean-up keeps those of unsent orders
  const download = vi.spyOn(TestBed.inject(MarloVatRatePickListService), 'refreshPickList');
  const fetch = () => TestBed.inject(LineFactsLoader).fetchMissingRates();
  download.mockRejectedValueOnce(new ReportedError('No network connection'));
  expect(await fetch()).toBe(false);
  download.mockResolvedValue(new PickListRefreshPackage());
  expect(await fetch()).toBe(true);
  TestBed.inject(MarloCompanyService).setCurrentCompany(a(Company, { vatCodesRefreshed: 'today' }));
  expect(await fetch()).toBe(false);
  expect(download.mock.calls).toEqual([[false], [false]]);
});
