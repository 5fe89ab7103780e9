import { TestBed } from '@angular/core/testing';
import { openAppDatabase } from '../../../../testing/app-database';
import { a } from '../../../../testing/records';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import { VatRate } from '../../../services/reference/vat-rate';
import { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { MarloPurchaseOrderSummaryComponent } from './mlo-purchase-order-summary.component';

const aRate = (vatCode: number, vatRatePercentage: number) => a(VatRate, { vatCode, vatRatePercentage });

const slabs = { description: 'Slabs', quantity: 4, price: 10, discountPercent: 12.5, discount: 5, netTotal: 35 };
const allLines = [
  a(PurchaseOrderLine, { ...slabs, vatCode: 1, vatAmount: 7, grossTotal: 42 }),
  a(PurchaseOrderLine, {
    description: 'Crane',
    quantity: 1,
    price: 1200,
    netTotal: 1200,
    vatCode: 0,
    grossTotal: 1200,
  }),
  a(PurchaseOrderLine, {
    description: 'Returned',
    quantity: 1,
    netTotal: -5,
    vatCode: 1,
    vatAmount: -1,
    grossTotal: -6,
  }),
  a(PurchaseOrderLine, { description: 'Struck out', netTotal: 99, discount: 9, vatAmount: 9, isDeleted: true }),
];

async function summaryOf(lines: PurchaseOrderLine[], readRates: () => Promise<VatRate[]>): Promise<string[]> {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  await openAppDatabase();
  vi.spyOn(TestBed.inject(MarloVatRateService), 'getAll').mockImplementation(readRates);
  const card = TestBed.createComponent(MarloPurchaseOrderSummaryComponent);
  card.componentRef.setInput('purchaseOrder', a(PurchaseOrder, { allLines: lines }));
  await card.whenStable();
  const blocks = (card.nativeElement as HTMLElement).querySelectorAll('section, p');
  return Array.from(blocks, block =>
    Array.from(block.children.length ? block.children : [block], ({ textContent }) => textContent.trim())
      .filter(Boolean)
      .join(' | '),
  );
}

it('shows the lines with total discounts and the VAT of each code', async () => {
  expect(await summaryOf(allLines, () => Promise.resolve([aRate(0, 0), aRate(1, 20), aRate(2, 5)]))).toEqual([
    'Slabs | 4 x | 10.00 | 40.00 | 1 | DISCOUNT @ 12.50 % | −5.00',
    'Crane | 1 x | 1,200.00 | 1,200.00',
    'Returned | 1 x | 0.00 | -5.00 | 1',
    'Total Discounts: 1 | 5.00 | Total (excl. VAT): | 1,230.00 | VAT Code(s) | 1 - 20.00 % | 6.00 | ' +
      'Total (incl. VAT): | £1,236.00',
  ]);
});

it('shows a message if there are no lines', async () => {
  expect(await summaryOf(allLines.slice(3), () => Promise.resolve([]))).toEqual(['This Purchase Order has no Lines']);
});
