import { TestBed } from '@angular/core/testing';
import { Office } from '../../../../../back-office/office.ts';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideOffice } from '../../../../testing/practice-office';
import { a } from '../../../../testing/records';
import { Identity } from '../../../services/account/identity';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { MarloEmployeesPickListService } from '../../../services/reference/marlo-employees-pick-list.service';
import { MarloSuppliersPickListService } from '../../../services/reference/marlo-suppliers-pick-list.service';
import { PurchaseOrder, PurchaseOrderLine } from '../../purchase-orders/order/purchase-order';
import { PurchaseOrderStore } from '../../purchase-orders/order/purchase-order-store';
import { PurchaseOrderKind } from '../../purchase-orders/sending/purchase-order-kind';
import { TimeSheetKind } from '../../time-sheets/sending/time-sheet-kind';
import { TimeSheet, TimeSheetLine } from '../../time-sheets/sheet/time-sheet';
import { TimeSheetStore } from '../../time-sheets/sheet/time-sheet-store';
import { CompanyCleanUpSetting } from './company-clean-up-setting';
import { MarloStorageCleanerService } from './marlo-storage-cleaner.service';

it.each([
  { place: 'the outbox', sent: false },
  { place: 'Sent Items', sent: true }, // the user can move them back to the outbox
])('a clean-up does not change what is sent for documents in $place', async ({ sent }) => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase(), provideOffice(new Office())] });
  await openAppDatabase();
  const company = (await openCompanies()).currentCompany()!;
  await TestBed.inject(MarloIdentityService).save(a(Identity, { userId: 'sarah' }));

  const download = async () => ({
    contract: (await TestBed.inject(MarloContractsPickListService).getFromServer())[3]!,
    employee: (await TestBed.inject(MarloEmployeesPickListService).getFromServer())[3]!,
    supplier: (await TestBed.inject(MarloSuppliersPickListService).getFromServer())[3]!,
  });
  const { contract, employee, supplier } = await download();
  const shared = { companyUuid: company.uuid, _hasBeenSent: sent };
  const booking = { contractId: contract.uuid, variationNumber: 0, itemReference: 'LABOUR' };
  const order = a(PurchaseOrder, {
    ...{ ...shared, contractId: contract.uuid, variationNumber: 0, _emailRequested: true },
    ...{ supplierId: String(supplier.id), supplierAccountReference: supplier.accountReference },
    allLines: [a(PurchaseOrderLine, booking)],
  });
  const lines = [a(TimeSheetLine, { ...booking, employeeId: employee.uuid, date: '2026-03-27' })];
  const sheet = a(TimeSheet, { ...shared, employeeId: employee.uuid, lines });
  await TestBed.inject(PurchaseOrderStore).saveOne(order);
  await TestBed.inject(TimeSheetStore).saveOne(sheet);
  const requests = async () => [
    await TestBed.inject(PurchaseOrderKind).createRequest([order], company),
    await TestBed.inject(TimeSheetKind).createRequest([sheet], company),
  ];

  const before = await requests();
  expect(before).toMatchObject([
    {
      purchaseOrders: [
        { emailAddresses: supplier.emailAddress, details: [{ originalUnitPrice: expect.any(Number) as number }] },
      ],
    },
    { timeSheets: [{ staffReference: employee.staffReference }] },
  ]);
  const keepsSentItems = { cleanSentPurchaseOrders: false, cleanSentTimeSheets: false };
  await TestBed.inject(MarloStorageCleanerService).clean(a(CompanyCleanUpSetting, keepsSentItems));
  expect(await requests()).toEqual(before);
  await download();
  expect(await requests()).toEqual(before);
});
