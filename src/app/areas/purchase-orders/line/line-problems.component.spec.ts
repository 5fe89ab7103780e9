import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { Company } from '../../../services/account/company';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { LineProblemsComponent } from './line-problems.component';

it.each([
  { approvalsAvailable: true, colour: 'warning', text: 'Quantity Exceeds Estimate so will need approval' },
  { approvalsAvailable: false, colour: 'danger', text: 'Quantity Exceeds Estimate' },
])('shows a forbidden excess as $colour (approvals available: $approvalsAvailable)', async expected => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  vi.spyOn(TestBed.inject(MarloIdentityService), 'mayUse').mockReturnValue(expected.approvalsAvailable);
  const complete = {
    itemReference: 'SAND',
    unitOfMeasure: 'BAG',
    quantity: 9,
    price: 2,
    dueDate: '2026-03-30',
    vatCode: 1,
  };
  const bar = TestBed.createComponent(LineProblemsComponent);
  bar.componentRef.setInput('purchaseOrder', new PurchaseOrder());
  bar.componentRef.setInput('line', a(PurchaseOrderLine, { ...complete, _qtyExceedsEstimate: true }));
  bar.componentRef.setInput('company', a(Company, { warnIfExceedEstimatedQuantity: true }));
  bar.componentRef.setInput('checksEstimates', !expected.approvalsAvailable);
  await bar.whenStable();
  const notices = (bar.nativeElement as HTMLElement).querySelectorAll('ion-item');
  expect(Array.from(notices, notice => notice.textContent.trim())).toEqual([expected.text]);
  expect(notices[0]!.classList).toContain(expected.colour);
});
