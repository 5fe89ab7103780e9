import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { a } from '../../../../testing/records';
import { provideReplies } from '../../../../testing/relay-replies';
import { Network } from '../../../platform/network';
import { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { LineChoices } from './line-choices';

it.each([
  ['calculates the VAT of an unsent line', false, 20],
  ['keeps the VAT of a sent line', true, 17.5],
])('%s once the missing rates have been downloaded', async (_, _hasBeenSent, vatAmount) => {
  const reply = { statusCode: 0, unitsOfMeasure: [], vatRates: [{ vatCode: 1, vatRatePercentage: 20 }] };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(() => reply),
      { provide: Network, useValue: { isConnected: () => Promise.resolve(true) } },
      LineChoices,
    ],
  });
  await openAppDatabase();
  await openCompanies();
  const line = signal(a(PurchaseOrderLine, { vatCode: 1, netTotal: 100, vatAmount: 17.5 }));
  await TestBed.inject(LineChoices).load(a(PurchaseOrder, { _hasBeenSent }), line);
  expect(line().vatAmount).toBe(vatAmount);
});
