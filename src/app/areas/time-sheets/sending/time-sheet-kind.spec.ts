import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideToasts } from '../../../../testing/toasts';
import type { Company } from '../../../services/account/company';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { Photo } from '../../../services/document/photo';
import { CannotSend, moveToSentAdvice } from '../../../services/outbox/document-kind';
import { Employee, employeeTable } from '../../../services/reference/employee';
import { TimeSheet, TimeSheetLine } from '../sheet/time-sheet';
import { TimeSheetStore } from '../sheet/time-sheet-store';
import { TimeSheetKind } from './time-sheet-kind';

const tell = vi.fn<(title: string, reason: unknown) => void>();
let company: Company;
let kind: TimeSheetKind;

const aSheet = (fields: Partial<TimeSheet> = {}, line: Partial<TimeSheetLine> = {}) =>
  a(TimeSheet, {
    ...{ companyUuid: company.uuid, employeeId: 'ben', date: '2026-04-05T23:30:00.000Z', description: '26/27-01' },
    lines: [a(TimeSheetLine, { employeeId: 'ben', date: '2026-04-06', ...line })],
    ...fields,
  });

beforeEach(async () => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase(), provideToasts({ error: tell })] });
  await openAppDatabase();
  company = (await openCompanies({ defaultTimeSheetCheckedStatus: 2 })).currentCompany()!;
  const ben = a(Employee, { uuid: 'ben', staffReference: 'ab12', name: 'Ben Stott', companyUuid: company.uuid });
  await TestBed.inject(MarloDatabaseService).executeTogether(employeeTable.replace([ben]));
  kind = TestBed.inject(TimeSheetKind);
});

it('sends sheets with their photos as payroll expects them', async () => {
  const photos = [1, 2].map(i => a(Photo, { imageData: `data:image/jpeg;base64,/9j/${i}` }));
  const sheet = await TestBed.inject(TimeSheetStore).saveOne(aSheet({ documentChecked: true }), photos);
  const request = await kind.createRequest([aSheet(), sheet], company);
  expect(request).toMatchObject({
    companyId: 1,
    photoData: [
      { targetFileName: '26/27-01', staffReference: 'ab12', documentPosition: 1 },
      { targetFileName: '26/27-01_2', staffReference: 'ab12', documentPosition: 1 },
    ],
    timeSheets: [{ documentChecked: 2 }, { documentChecked: 1, staffReference: 'AB12', documentDate: '2026-04-06' }],
  });
  const { details } = (request as { timeSheets: { details: object[] }[] }).timeSheets[0]!;
  expect(details).toEqual([
    {
      ...{ detailLineStaffReference: 'AB12', detailLineDate: '2026-04-06', contractNumber: '', voNumber: 0 },
      ...{ itemReference: '', lineType: '', description: '', hours: 0, payrollPaymentCode: 0, labourRate: 0, text: '' },
      ...{ contractType: null, paymentType: 'P', lineTotal: null, startTime: '', endTime: '' },
    },
  ]);
});

it.each([
  ['an employee who has left', { employeeId: 'gone' }, {}, /26\/27-01 names an Employee/],
  ['a line of one who has left', {}, { employeeId: 'gone' }, /26\/27-01 names an Employee/],
  ['no date', { date: '' }, {}, /26\/27-01 or one of its Lines has no Date/],
  ['a line without a date', {}, { date: '' }, /26\/27-01 or one of its Lines has no Date/],
])('sends nothing while a sheet has %s', async (_, sheet, line, reason) => {
  const refusal = await kind.createRequest([aSheet(), aSheet(sheet, line)], company);
  expect(refusal).toBeInstanceOf(CannotSend);
  expect((refusal as CannotSend).reason).toMatch(reason);
});

it('shows instructions to the user, but only a general message for other failures', async () => {
  expect(await kind.prepare([aSheet(), aSheet({ lines: [] })], false)).toBeUndefined();
  kind.tellOutcome(aSheet(), { isSent: false, reason: moveToSentAdvice, isAdvice: true });
  kind.tellOutcome(aSheet(), { isSent: false, reason: 'Period closed' });
  kind.tellOutcome(aSheet(), { isSent: false, reason: 'Offline', isTold: true });
  expect(tell.mock.calls).toEqual([
    ["Can't Send", 'One or more Time Sheets has no Lines'],
    ["Something's Not Right", moveToSentAdvice],
    ["Something's Not Right", 'An unknown error occurred sending that Time Sheet'],
  ]);
});
