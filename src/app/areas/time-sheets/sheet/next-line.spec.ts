import { a } from '../../../../testing/a';
import { localDay } from '../../../infrastructure/utils/dates';
import { createNextLine, putLine } from './next-line';
import { TimeSheet, TimeSheetLine } from './time-sheet';

const monday = a(TimeSheetLine, {
  ...{ uuid: 'monday', employeeId: 'ben', date: '2026-03-28T08:00:00Z', contractId: 'school', variationNumber: 2 },
  ...{ itemReference: 'GANG', rate: 24, payCode: 2, hours: 8, total: 192, text: 'Rain', paymentType: 'D' },
});
const tuesday = a(TimeSheetLine, { ...monday, uuid: 'tuesday', date: '2026-03-29T08:00:00+01:00', endTime: '23:30' });
const sheet = a(TimeSheet, { employeeId: 'tom', date: '2026-03-27T10:00:00Z', lines: [monday, tuesday] });

it.each([
  ['before', '2026-03-27T08:00:00Z', '', ''],
  ['sameDay', '2026-03-29T08:00:00+01:00', '23:30', '00:30'],
  ['after', '2026-03-30T08:00:00+01:00', '23:30', '00:30'],
] as const)('copies a neighbour for a line %s: %s, %s to %s', (place, date, startTime, endTime) => {
  const copied = { employeeId: 'ben', contractId: 'school', variationNumber: 2, itemReference: 'GANG', rate: 24 };
  const own = { payCode: null, hours: null, total: null, text: '', paymentType: 'P', _isNew: true };
  expect(createNextLine(sheet, place)).toMatchObject({ ...copied, ...own, date, startTime, endTime });
});

it('begins with the employee and date of the sheet, or today', () => {
  const empty = { ...sheet, lines: [] };
  expect(createNextLine(empty, 'after')).toMatchObject({ employeeId: 'tom', date: sheet.date, contractId: '' });
  expect(localDay(createNextLine({ ...empty, date: '' }, 'after').date)).toBe(localDay(new Date()));
  const undated = { ...sheet, lines: [a(TimeSheetLine)] };
  expect(localDay(createNextLine(undated, 'after').date)).toBe('2026-03-28');
});

it('sorts a new line into its day, after those that are there, and leaves a known one where it is', () => {
  const open = a(TimeSheet, { lines: [monday, tuesday] });
  // A day picked in summer time is stored as the evening before.
  putLine(open, a(TimeSheetLine, { uuid: 'picked', date: '2026-03-29T23:00:00.000Z' }));
  putLine(open, a(TimeSheetLine, { uuid: 'second', date: '2026-03-28' }));
  expect(open.lines.map(({ uuid }) => uuid)).toEqual(['monday', 'second', 'tuesday', 'picked']);
  putLine(open, a(TimeSheetLine, { uuid: 'monday', date: '2026-12-01' }));
  expect(open.lines[0]).toMatchObject({ uuid: 'monday', date: '2026-12-01' });
});
