import { TestBed } from '@angular/core/testing';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideToasts } from '../../../../testing/toasts';
import { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { PurchaseOrder } from './purchase-order';
import { PurchaseOrderNumbers } from './purchase-order-numbers';

const call = vi.fn<(...request: unknown[]) => Promise<object>>();
const toasts = { success: vi.fn(), warning: vi.fn(), error: vi.fn() };
let numbers: PurchaseOrderNumbers;

beforeEach(() => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), { provide: MarloRelayService, useValue: { call } }, provideToasts(toasts)],
  });
  TestBed.inject(MarloCompanyService).setCurrentCompany(new Company());
  numbers = TestBed.inject(PurchaseOrderNumbers);
});

it.each([
  [{ poNumber: 123 }, '0000000123'],
  [{ poNumber: '912345678901' }, '2345678901'],
  [{ poNumber: null }, null],
  [{}, null],
])('reads the reserved number from %j: %s', async (reply, number) => {
  call.mockResolvedValue(reply);
  expect(await numbers.getNextPurchaseOrderNumber()).toBe(number);
  expect(toasts.error).toHaveBeenCalledTimes(number ? 0 : 1);
});

it('shows an error if the request for a number fails', async () => {
  call.mockRejectedValue(new Error('No network connection'));
  expect(await numbers.getNextPurchaseOrderNumber()).toBeNull();
  expect(toasts.error).toHaveBeenCalledOnce();
  expect(document.querySelector('ion-loading')).toBeNull();
});

describe('releasing', () => {
  const release = (change: Partial<PurchaseOrder> = {}) =>
    numbers.releaseOrderNumberIfNeeded(
      Object.assign(new PurchaseOrder(), { purchaseOrderNumber: '12', _originalPoNumber: '12' }, change),
    );

  it('sends nothing if the order has been saved or has another number', async () => {
    const changes = [
      { _isNew: false },
      { purchaseOrderNumber: '13' },
      { purchaseOrderNumber: '', _originalPoNumber: '' },
    ];
    expect(await Promise.all(changes.map(release))).toEqual([true, true, true]);
    expect(call).not.toHaveBeenCalled();
  });

  it('reports whether the number has been released', async () => {
    call.mockResolvedValueOnce({ rolledBack: true });
    expect(await release()).toBe(true);
    expect(toasts.success).toHaveBeenCalledWith('All Done!', 'Purchase Order Number released');

    call.mockResolvedValueOnce({ rolledBack: false, statusMessage: 'account locked' });
    call.mockResolvedValueOnce({ rolledBack: false });
    expect([await release(), await release()]).toEqual([false, false]);
    const refusal = 'Purchase Order number could not be released.';
    expect(toasts.warning.mock.calls).toEqual([
      ['Deleted Successfully, But...', `Your account appears to be locked. ${refusal}`],
      ['Deleted Successfully, But...', refusal],
    ]);
  });

  it('fails if the request fails or the reply cannot be read', async () => {
    call.mockRejectedValueOnce(new Error('No network connection'));
    await expect(release()).rejects.toThrow('No network connection');
    call.mockResolvedValueOnce({});
    await expect(release()).rejects.toThrow();
  });
});
