import { a } from '../../../../testing/records';
import { TimeSheetLine } from '../sheet/time-sheet';
import { durationText, hasRoomFor, hoursOn, isOvernight, lengthOf, periodOf } from './work-period';

const summer = '2026-07-01T12:00:00+01:00';

it.each([
  ['', '', '09:00', '10:30', '1 hour, 30 minutes', false],
  ['14:00', '', '14:00', '10:30', '20 hours, 30 minutes', true],
  ['22:00', '06:00', '22:00', '06:00', '8 hours', true],
  ['17:00', '00:00', '17:00', '00:00', '7 hours', true],
  ['00:00', '00:00', '00:00', '00:00', '(none)', false],
  ['09:00', '08:59', '09:00', '08:59', '23 hours, 59 minutes', true],
  ['9:30', '9:31', '09:30', '09:31', '1 minute', false],
  ['23:30', '24:30', '23:30', '00:30', '1 hour', true],
])('reads "%s" to "%s" as %s to %s: %s', (from, to, start, end, text, overnight) => {
  const period = periodOf(from, to);
  expect(period).toEqual({ start, end });
  expect(durationText(lengthOf(period, summer))).toBe(text);
  expect(isOvernight(period)).toBe(overnight);
});

it('counts the hours that really pass if the clocks change on the night of the given date', () => {
  const night = periodOf('22:00', '06:00');
  expect(lengthOf(night, '2026-03-28')).toBe(7 * 60);
  expect(lengthOf(night, '2026-10-24')).toBe(9 * 60);
  expect(lengthOf(periodOf('01:30', '02:00'), '2026-03-29')).toBe(0);
  expect(durationText(lengthOf(periodOf('00:00', '23:00'), '2026-10-25'))).toBe('(none)');
});

it.each([
  [8.5, '08:00', '17:00', summer, true], // with a break
  [1 + 1 / 3, '10:00', '11:20', summer, true],
  [8, '10:30', '11:30', summer, false],
  [9, '22:00', '06:00', summer, false],
  [9, '22:00', '06:00', '2026-10-24', true],
])('%d hours fit between %s and %s on %s: %s', (hours, start, end, date, isPossible) => {
  expect(hasRoomFor(hours, { start, end }, date)).toBe(isPossible);
});

it.each([
  ['2026-03-28', 7, '2026-03-27', 8],
  ['2026-10-23', 8, '2026-10-24', 9],
  ['2026-03-27', 7.5, '2026-03-28', 7.5], // with a break
  ['2026-03-27', null, '2026-03-28', null],
])('a night shift moved from %s with %s hours to %s has %s', (date, hours, newDate, expected) => {
  const line = a(TimeSheetLine, { date, hours, startTime: '22:00', endTime: '06:00' });
  expect(hoursOn(newDate, line)).toBe(expected);
});
