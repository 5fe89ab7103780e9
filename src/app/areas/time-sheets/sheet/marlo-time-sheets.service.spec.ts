import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideToasts } from '../../../../testing/toasts';
import { withChanges } from '../../../infrastructure/utils/changes';
import { type Html, htmlAsText } from '../../../infrastructure/utils/html';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloTabsService } from '../../../services/document/marlo-tabs.service';
import { Contract, ContractVariation, ContractVariationItemReference } from '../../../services/reference/contract';
import { Employee, employeeTable, PayCode, payCodeTable } from '../../../services/reference/employee';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloTimeSheetsService } from './marlo-time-sheets.service';
import { TimeSheet, TimeSheetLine } from './time-sheet';
import { TimeSheetStore } from './time-sheet-store';

const refuse = vi.fn<(title: string, reason: Html | string) => void>();
const tell = vi.fn<(title: string) => void>();
const close = vi.fn(() => Promise.resolve());
let companies: MarloCompanyService;
let sheets: MarloTimeSheetsService;
let store: TimeSheetStore;

const aLine = (fields: Partial<TimeSheetLine> = {}) =>
  a(TimeSheetLine, {
    ...{ contractId: 'school', variationNumber: 0, itemReference: 'GANG' },
    ...{ employeeId: 'ben', hours: 8, payCode: 1, rate: 27.4 },
    ...fields,
  });
const aSheet = (fields: Partial<TimeSheet> = {}) =>
  a(TimeSheet, {
    ...{ companyUuid: companies.currentCompany()!.uuid, employeeId: 'ben', date: '2026-07-01', weekNumber: 13 },
    ...{ description: '26/27-13', lines: [aLine()] },
    ...fields,
  });

beforeEach(async () => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), provideToasts({ error: refuse, success: tell })],
  });
  const database = await openAppDatabase();
  companies = await openCompanies({ internalRefRequired: true, timeSheetsAlwaysUseDefaultRates: true });
  const companyUuid = companies.currentCompany()!.uuid;
  const codes = (rates: Record<number, number>) =>
    Object.entries(rates).map(([payCode, rate]) => a(PayCode, { payCode: Number(payCode), rate }));
  await database.executeTogether([
    ...employeeTable.replace(['ben', 'ellie', 'luca'].map(uuid => a(Employee, { uuid, companyUuid }))),
    ...payCodeTable.replaceChildren('ben', codes({ 1: 27.4, 7: 0, 9: 54.8 })),
    ...payCodeTable.replaceChildren('ellie', codes({ 1: 16.4, 7: 1 })),
  ]);
  sheets = TestBed.inject(MarloTimeSheetsService);
  store = TestBed.inject(TimeSheetStore);
  vi.spyOn(TestBed.inject(MarloTabsService), 'close').mockImplementation(close);
});

it('reads a time sheet and its lines exactly as they were saved', async () => {
  const line = aLine({ hours: 7.5, rate: 12.34, total: 92.55, startTime: '08:00', endTime: '15:30', text: 'Rain' });
  const saved = await store.saveOne(aSheet({ lines: [line, aLine({ rate: null })] }));
  expect(await store.getOne(saved.uuid)).toEqual({
    ...saved,
    lines: saved.lines.map(stored => ({ ...stored, timeSheetUuid: saved.uuid, _isNew: false })),
  });
});

it('opens the stored version of a sheet, even if the list still shows an older one', async () => {
  vi.spyOn(TestBed.inject(MarloTabsService), 'open').mockResolvedValue();
  const listed = await store.saveOne(aSheet({ note: 'old' }));
  await store.saveOne(withChanges(listed, { note: 'new' }));
  await sheets.openTabs(listed);
  expect(sheets.currentTimeSheet()).toMatchObject({ note: 'new', lines: [{ itemReference: 'GANG' }] });
});

it.each([
  ['without a reference', { description: ' ', internalReference: '', date: '' }, 'Time Sheet Reference is required.'],
  ['without an internal reference', { internalReference: ' ', date: '' }, 'Internal Reference is required.'],
  ['without a date', { date: '' }, 'Date is required.'],
  ['for a week with another', { employeeId: 'taken' }, 'There is already a Time Sheet in the Outbox for this employee'],
  ['without lines', { lines: [] }, 'This Time Sheet has no Lines.'],
  ['with an incomplete line', { lines: [aLine(), aLine({ hours: 0 })] }, "One or more of this Time Sheet's Lines"],
  [
    'with a pay code that the employee lacks',
    { lines: [aLine({ employeeId: 'ellie', payCode: 9 })] },
    'One or more of this',
  ],
  ['for somebody without pay codes', { lines: [aLine({ employeeId: 'luca', payCode: null })] }, 'One or more of this'],
  ['with everything', {}, undefined],
])('validates a time sheet %s before saving it', async (_, fields, reason) => {
  await store.saveOne(aSheet({ employeeId: 'taken' }));
  await store.saveOne(aSheet({ _hasBeenSent: true })); // already sent, so no conflict
  await sheets.setCurrent(aSheet({ internalReference: 'Gate 4' }));
  sheets.edit(sheet => Object.assign(sheet, { note: 'Rain', ...fields }));
  await sheets.validateAndSave();

  const text = refuse.mock.calls.map(([, told]) => (typeof told === 'string' ? told : htmlAsText(told)));
  expect(text.map(told => told.replace(/<.*?>/g, '')).join()).toContain(reason ?? '');
  expect(refuse).toHaveBeenCalledTimes(reason ? 1 : 0);
  expect(close).toHaveBeenCalledTimes(reason ? 0 : 1);
  expect(sheets.currentTimeSheet()).toMatchObject({ note: 'Rain', _isDirty: !!reason, ...fields });
});

it('keeps pay codes and typed amounts when a sheet passes to a colleague and back', async () => {
  const lines = [
    aLine({ total: 219.2 }),
    aLine({ payCode: 7, hours: 1, rate: 62.5, total: 62.5 }),
    aLine({ payCode: 9, hours: 3, rate: 54.8, total: 164.4 }),
    aLine({ payCode: null, hours: 2, rate: 31, total: 62 }),
  ];
  await sheets.setCurrent(aSheet({ lines }));
  await sheets.changeEmployee('ellie');
  expect(sheets.currentTimeSheet()).toMatchObject({
    employeeId: 'ellie',
    lines: [
      { employeeId: 'ellie', payCode: 1, rate: 16.4, total: 131.2 },
      { employeeId: 'ellie', payCode: 7, rate: 62.5, total: 62.5 },
      { employeeId: 'ellie', payCode: 9, rate: 54.8, total: 164.4 },
      { employeeId: 'ellie', payCode: null, rate: 31, total: 62 },
    ],
  });
  await sheets.changeEmployee('ben');
  expect(sheets.currentTimeSheet()!.lines).toEqual(lines);

  // Luca has neither pay codes nor a rate of his own, so he gets the rate of the cost item.
  const gang = a(ContractVariationItemReference, { itemReference: 'GANG', costRate: 19.5 });
  const mainWorks = a(ContractVariation, { itemReferences: [gang] });
  await TestBed.inject(MarloContractService).saveOne(a(Contract, { uuid: 'school', variations: [mainWorks] }));
  await sheets.changeEmployee('luca');
  expect(sheets.currentTimeSheet()!.lines[3]).toMatchObject({ employeeId: 'luca', rate: 19.5, total: 39 });
});

it('adds up what other unsent time sheets of the company use of the items of a variation', async () => {
  const open = aSheet();
  const onGang = (fields: Partial<TimeSheet>, ...lines: Partial<TimeSheetLine>[]) =>
    store.saveOne(aSheet({ ...fields, lines: lines.map(line => aLine({ total: 20.5, ...line })) }));
  await onGang({}, {}, { hours: 0.5 }, { itemReference: 'JOIN', total: null }, { variationNumber: 1 });
  await onGang({}, { total: 1 }, { contractId: 'surgery' });
  await onGang({ uuid: open.uuid }, {});
  await onGang({ _hasBeenSent: true }, {});
  await onGang({ companyUuid: 'other' }, {});
  expect(Object.fromEntries(await store.getUsageByOtherSheets(open, 'school', 0))).toEqual({
    GANG: { quantity: 16.5, cost: 42 },
    JOIN: { quantity: 8, cost: 0 },
  });
});
