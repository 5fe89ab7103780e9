import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { Network } from '../../../platform/network';
import { Identity } from '../../../services/account/identity';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import { OrderChoices } from './order-choices';

const contracts = [{ contractNumber: '1042', variations: [{ number: 0 }] }];

const isConnected = vi.fn<() => Promise<boolean>>();

async function openNewOrder() {
  const reply = { statusCode: 0, contracts, sites: [], suppliers: [], unitsOfMeasure: [], vatRates: [] };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(() => reply),
      provideToasts({ error: vi.fn() }),
      { provide: Network, useValue: { isConnected } },
      { provide: MarloIdentityService, useValue: { identity: () => new Identity() } },
      { provide: MarloLoaderService, useValue: { during: (_: string, work: () => unknown) => work() } },
      OrderChoices,
    ],
  });
  await openAppDatabase();
  const { currentCompany } = await openCompanies();
  const orders = TestBed.inject(MarloPurchaseOrderService);
  await orders.setCurrent(await orders.create());
  const choices = TestBed.inject(OrderChoices);
  return { currentCompany, orders, choices };
}

it('downloads what lines need once a contract is chosen, if the device was offline when the order was opened', async () => {
  isConnected.mockResolvedValue(false);
  const { currentCompany, choices } = await openNewOrder();
  await choices.init();
  expect(currentCompany()).toMatchObject({ contractsRefreshed: null, vatCodesRefreshed: null });

  isConnected.mockResolvedValue(true);
  await choices.contracts.refresh();
  await choices.contractChanged(String(choices.contracts.options()![0]!.value));
  const time = expect.any(String) as string;
  const stamps = {
    suppliersRefreshed: time,
    sitesRefreshed: time,
    vatCodesRefreshed: time,
    unitsOfMeasureRefreshed: time,
  };
  await vi.waitFor(() => expect(currentCompany()).toMatchObject(stamps));
});

it('does not move another order to a contract that was chosen before the user opened it', async () => {
  const { orders, choices } = await openNewOrder();
  await choices.contracts.refresh();
  vi.spyOn(TestBed.inject(MarloLoaderService), 'during').mockImplementation(async (_, work) => {
    const router = TestBed.inject(Router);
    router.resetConfig([{ path: 'purchase-orders', children: [] }]);
    await router.navigateByUrl('/purchase-orders');
    await orders.setCurrent(await orders.create());
    return work(vi.fn());
  });
  await choices.contractChanged(String(choices.contracts.options()![0]!.value));
  expect(orders.currentPurchaseOrder()!.contractId).toBe('');
});

it('keeps the contract that was chosen last, even if the details of an earlier one arrive later', async () => {
  contracts.push({ contractNumber: '1045', variations: [{ number: 0 }] });
  const { orders, choices } = await openNewOrder();
  await choices.contracts.refresh();
  const [first, last] = choices.contracts.options()!.map(({ value }) => String(value));
  const { promise: download, resolve: complete } = Promise.withResolvers<void>();
  vi.spyOn(choices.variations, 'load').mockReturnValueOnce(download);
  const chosen = choices.contractChanged(first!);
  await vi.waitFor(() => expect(choices.variations.load).toHaveBeenCalled());
  await choices.contractChanged(last!);
  complete();
  await chosen;
  expect(orders.currentPurchaseOrder()!.contractId).toBe(last);
});

it('does not e-mail an order if the user switches that on and off again at once', async () => {
  const { orders, choices } = await openNewOrder();
  await Promise.all([choices.emailRequested(true), choices.emailRequested(false)]);
  expect(orders.currentPurchaseOrder()!._emailRequested).toBe(false);
});
