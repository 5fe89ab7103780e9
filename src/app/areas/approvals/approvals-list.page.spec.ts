import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { a } from '../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { provideToasts } from '../../../testing/toasts';
import { ApprovalAction } from '../../infrastructure/enums/approvals';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { ApprovalActions } from './actions/approval-actions';
import { ApprovalsListPage } from './approvals-list.page';
import { Approval } from './document/approval';
import { MarloApprovalsService } from './document/marlo-approvals.service';

const confirmAction = vi.fn();
const error = vi.fn();
const info = vi.fn();
const downloadAndOpen = vi.fn(() => Promise.resolve());
const getListFromServer = vi.fn<() => Promise<boolean>>();
const sheet = a(Approval, { uuid: 'sheet', documentNumber: '12', documentSource: 3, transactionType: 'TIME SHEET' });
const order = a(Approval, {
  uuid: 'order',
  documentNumber: '12',
  documentSource: 1,
  transactionType: 'P/ORDER',
  documentTotal: '624',
});
const invoiceOf = (companyName: string, documentTotal: string) =>
  a(Approval, {
    uuid: companyName,
    documentNumber: '77 ', // with a blank, as it was typed in the back office
    documentSource: 4,
    transactionType: 'INVOICE',
    documentTotal,
  });
const invoices = [invoiceOf('Barkston', '1,204.50'), invoiceOf('Holroyd', '90'), invoiceOf('Fletcher', '90')];
let app: MarloAppService;

beforeEach(async () => {
  for (const mock of [confirmAction, error, info, downloadAndOpen, getListFromServer]) mock.mockReset();
  const approvals = {
    getListFromServer,
    getAll: () => Promise.resolve([order, sheet, ...invoices]),
    downloadAndOpen,
    isDeleted: signal(false),
    isBusy: signal(false),
    showRate: () => true,
  };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideToasts({ error, info }),
      { provide: MarloApprovalsService, useValue: approvals },
      { provide: ApprovalActions, useValue: { confirmAction } },
    ],
  });
  await openAppDatabase();
  await openCompanies();
  app = TestBed.inject(MarloAppService);
});

const tapNotification = (data = {}) =>
  app.queueApprovalNotificationAction('1', { CompanyID: '1', Number: 12, TransactionType: 'time sheet', ...data });

it('runs the action of a tapped notification as soon as the list has been loaded', async () => {
  const { promise, resolve } = Promise.withResolvers<boolean>();
  getListFromServer.mockReturnValueOnce(promise);
  tapNotification();
  const page = TestBed.createComponent(ApprovalsListPage);
  await page.whenStable();
  expect(confirmAction).not.toHaveBeenCalled();
  resolve(true);
  await vi.waitFor(() => expect(confirmAction).toHaveBeenCalledExactlyOnceWith(ApprovalAction.approve, sheet));
  expect(app.outstandingApprovalAction()).toBeNull();

  tapNotification({ TransactionType: 'P/ORDER', CompanyID: '' });
  await page.whenStable();
  expect(confirmAction).toHaveBeenLastCalledWith(ApprovalAction.approve, order);
});

it.each([{ Number: 13 }, { TransactionType: 'RETURN NOTE' }, { CompanyID: 2 }])(
  'shows an error if no document matches %o',
  async data => {
    getListFromServer.mockResolvedValueOnce(true);
    tapNotification(data);
    await TestBed.createComponent(ApprovalsListPage).whenStable();
    await vi.waitFor(() => expect(error).toHaveBeenCalledExactlyOnceWith('Not Found', expect.any(String)));
    expect([confirmAction.mock.calls, app.outstandingApprovalAction()]).toEqual([[], null]);
  },
);

it.each([
  ['approves the only invoice with this number and amount', { Amount: '1,204.50' }, { approved: invoices[0] }],
  ['lets the user choose if there are two', { Amount: '90.00' }, { asked: 'Which Document?' }],
  ['lets the user choose if only the number is the same', { Amount: '5.00' }, { asked: 'Which Document?' }],
  [
    'only opens an order that has changed since',
    { Number: '12', TransactionType: 'P/ORDER', Amount: '5.00' },
    { opened: order },
  ],
])('%s, when "Approve" is tapped on a notification', async (_, data, expected) => {
  getListFromServer.mockResolvedValueOnce(true);
  tapNotification({ Number: '77', TransactionType: 'INVOICE', ...data });
  await TestBed.createComponent(ApprovalsListPage).whenStable();
  const outcome = () => ({
    approved: confirmAction.mock.lastCall?.[1] as unknown,
    asked: info.mock.lastCall?.[0] as unknown,
    opened: (downloadAndOpen.mock.lastCall as unknown[] | undefined)?.[0],
  });
  await vi.waitFor(() => expect(outcome()).toEqual(expected));
});

it.each([
  ['fails', Promise.resolve(false)],
  ['takes long', new Promise<never>(() => undefined)],
])('shows the stored list if the download %s, and keeps the action for later', async (_, downloading) => {
  vi.useFakeTimers({ shouldAdvanceTime: true, advanceTimeDelta: 500 });
  onTestFinished(() => void vi.useRealTimers());
  getListFromServer.mockReturnValueOnce(downloading);
  tapNotification();
  const page = TestBed.createComponent(ApprovalsListPage);
  const element = page.nativeElement as HTMLElement;
  await vi.waitFor(async () => {
    await page.whenStable();
    expect(element.querySelectorAll('app-approval-row')).toHaveLength(5);
  });
  expect(element.textContent).toContain('£1,204.50');
  expect([confirmAction.mock.calls, app.outstandingApprovalAction()?.actionType]).toEqual([[], '1']);
});
