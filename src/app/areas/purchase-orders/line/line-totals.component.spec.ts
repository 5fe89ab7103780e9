import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { PurchaseOrderLine } from '../order/purchase-order';
import { type LineFacts, withTotals } from '../order/purchase-order-line-rules';
import { LineTotalsComponent } from './line-totals.component';

it.each([
  { quantity: 0.5, price: 58.01, rows: ['£29.00', '£29.00'] }, // 29.005, which is stored as slightly less
  { quantity: 10_000, price: 0.385, discount: 3.5, rows: ['£3,850.00', '- £3.50', '£3,846.50'] },
  { quantity: 3, price: 20, discount: -5, rows: ['£60.00', '+ £5.00', '£65.00'] },
])('adds up $quantity × $price with a discount of $discount', async ({ rows, ...line }) => {
  const facts: LineFacts = { company: new Company(), vatRates: [], itemReferences: [], elsewhere: new Map() };
  const totals = TestBed.createComponent(LineTotalsComponent);
  totals.componentRef.setInput('facts', facts);
  totals.componentRef.setInput('line', withTotals(a(PurchaseOrderLine, line), facts));
  await totals.whenStable();
  const amounts = (totals.nativeElement as HTMLElement).querySelectorAll('.amount');
  expect(Array.from(amounts, amount => amount.textContent.trim()).slice(0, rows.length)).toEqual(rows);
});
