import { a } from '../../../../testing/records';
import { localDay } from '../../../infrastructure/utils/dates';
import { Contract } from '../../../services/reference/contract';
import { createFirstLine, createNextLine, putLine } from './next-line';
import { TimeSheet, TimeSheetLine } from './time-sheet';

const monday = a(TimeSheetLine, {
  ...{ uuid: 'monday', employeeId: 'ben', date: '2026-03-28T08:00:00Z', contractId: 'school', variationNumber: 2 },
  ...{ itemReference: 'GANG', rate: 24, payCode: 2, hours: 8, total: 192, text: 'Rain', paymentType: 'D' },
});
const tuesday = a(TimeSheetLine, { ...monday, uuid: 'tuesday', date: '2026-03-29T08:00:00+01:00', endTime: '23:30' });
const sheet = a(TimeSheet, { employeeId: 'tom', date: '2026-03-27T10:00:00Z', lines: [monday, tuesday] });

it.each([
  ['before', monday, '2026-03-27', '', ''],
  ['after', monday, '2026-03-29', '', ''],
  ['sameDay', tuesday, '2026-03-29', '23:30', '00:30'],
  ['after', tuesday, '2026-03-30', '23:30', '00:30'],
] as const)('creates a line "%s" the given one as a copy of it', (place, source, date, startTime, endTime) => {
  const copied = { employeeId: 'ben', contractId: 'school', variationNumber: 2, itemReference: 'GANG', rate: 24 };
  const own = { payCode: null, hours: null, total: null, text: '', paymentType: 'P', _isNew: true };
  expect(createNextLine(sheet, source, place)).toMatchObject({ ...copied, ...own, date, startTime, endTime });
});

it('creates the first line with employee and date of the sheet, or today, and the default contract', () => {
  const own = { employeeId: 'tom', date: sheet.date, contractId: '', variationNumber: null };
  expect(createFirstLine(sheet, null, null)).toMatchObject(own);
  const contract = a(Contract, { uuid: 'school', contractNumber: '1042' });
  const undated = a(TimeSheet, { date: '' });
  const first = createFirstLine(undated, contract, 0);
  expect(first).toMatchObject({ contractId: 'school', contractNumber: '1042', variationNumber: 0 });
  const today = localDay(new Date());
  const next = createNextLine(undated, a(TimeSheetLine), 'sameDay');
  expect([first, next].map(({ date }) => localDay(date))).toEqual([today, today]);
});

it('adds a new line after the others of its day, and leaves an existing one in place', () => {
  const open = a(TimeSheet, { lines: [monday, tuesday] });
  // A day picked in summer time is stored as the evening before.
  putLine(open, a(TimeSheetLine, { uuid: 'picked', date: '2026-03-29T23:00:00.000Z' }));
  putLine(open, a(TimeSheetLine, { uuid: 'second', date: '2026-03-28' }));
  expect(open.lines.map(({ uuid }) => uuid)).toEqual(['monday', 'second', 'tuesday', 'picked']);
  putLine(open, a(TimeSheetLine, { uuid: 'monday', date: '2026-12-01' }));
  expect(open.lines[0]).toMatchObject({ uuid: 'monday', date: '2026-12-01' });
});
