import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { Supplier, supplierTable } from '../../../services/reference/supplier';
import { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { MarloPurchaseOrderValidationBarComponent } from './mlo-purchase-order-validation-bar.component';

const complete = { contractId: 'c', variationNumber: 0, supplierId: '7', allLines: [a(PurchaseOrderLine)] };
const strict = { warnIfExceedEstimatedQuantity: true, internalRefRequired: true };

beforeEach(async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  const database = await openAppDatabase();
  const addresses = { MAILED: 'sales@supplier.example', UNMAILED: '' };
  const suppliers = Object.entries(addresses).map(([accountReference, emailAddress]) =>
    a(Supplier, { accountReference, emailAddress, companyUuid: 'company' }),
  );
  await database.executeTogether(supplierTable.replace(suppliers));
});

async function show(
  order: Partial<PurchaseOrder>,
  company: Partial<Company>,
  { approvalsAvailable = false, mode = 'header' },
) {
  TestBed.inject(MarloCompanyService).setCurrentCompany(a(Company, { uuid: 'company', ...company }));
  vi.spyOn(TestBed.inject(MarloIdentityService), 'mayUse').mockReturnValue(approvalsAvailable);
  const bar = TestBed.createComponent(MarloPurchaseOrderValidationBarComponent);
  bar.componentRef.setInput('purchaseOrder', Object.assign(new PurchaseOrder(), complete, order));
  bar.componentRef.setInput('mode', mode);
  await bar.whenStable();
  const element = bar.nativeElement as HTMLElement;
  const texts = Array.from(element.querySelectorAll('ion-label div'), row =>
    row.textContent.replace(/\s+/g, ' ').trim(),
  );
  const colour = ['danger', 'warning'].find(name => element.querySelector(`ion-item.${name}`));
  return [colour, ...texts];
}

it.each<[string, Partial<PurchaseOrder>, Partial<Company>, Parameters<typeof show>[2], (string | undefined)[]]>([
  ['without problems', {}, {}, {}, [undefined]],
  [
    'that is new',
    { contractId: '', variationNumber: null, supplierId: '', allLines: [a(PurchaseOrderLine, { isDeleted: true })] },
    strict,
    {},
    [
      'danger',
      'At least one Line is required',
      'Internal Reference is required',
      'Contract is required',
      'Variation is required',
      'Supplier is required',
    ],
  ],
  ['with an error in the header, on the lines tab', { supplierId: '' }, {}, { mode: 'lines' }, ['danger']],
  [
    'due the day before its date',
    { orderDate: '2026-03-30T13:30:00.000Z', dueDate: '2026-03-29T22:59:00.000Z' },
    {},
    {},
    ['danger', 'Due Date cannot be before Order Date'],
  ],
  [
    'due on its date',
    { orderDate: '2026-03-30T13:30:00.000Z', dueDate: '2026-03-29T23:00:00.000Z' },
    {},
    {},
    [undefined],
  ],
  [
    'without an e-mail address',
    { _emailRequested: true, supplierAccountReference: 'UNMAILED' },
    {},
    {},
    ['danger', 'Email Address is required to send email'],
  ],
  ["with its supplier's address", { _emailRequested: true, supplierAccountReference: 'MAILED' }, {}, {}, [undefined]],
  ['above the limit', { _isOverLimit: true }, {}, {}, ['warning', 'This Order exceeds your authorisation limit']],
  [
    'above the estimate, with approvals',
    { internalReference: 'A1', allLines: [a(PurchaseOrderLine, { _qtyExceedsEstimate: true })] },
    strict,
    { approvalsAvailable: true },
    ['warning', 'This Order exceeds its original estimate so will need approval'],
  ],
  [
    'above the estimate, without approvals',
    { internalReference: 'A1', allLines: [a(PurchaseOrderLine, { _qtyExceedsEstimate: true })] },
    strict,
    {},
    ['danger', 'This Order exceeds its original estimate'],
  ],
  [
    'with a line that lost its item in a change of contract',
    { internalReference: 'A1', allLines: [a(PurchaseOrderLine, { _needsAttention: true })] },
    strict,
    { approvalsAvailable: true },
    ['danger', 'At least one Line requires attention'],
  ],
  [
    'above an estimate that the company does not check',
    { allLines: [a(PurchaseOrderLine, { _costExceedsEstimate: true })] },
    strict,
    {},
    ['danger', 'Internal Reference is required'],
  ],
])('shows the problems of an order %s', async (_, order, company, inputs, expected) => {
  expect(await show(order, company, inputs)).toEqual(expected);
});
