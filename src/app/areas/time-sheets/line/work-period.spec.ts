import { durationText, hasRoomFor, isOvernight, lengthOf, periodOf } from './work-period';

const summer = new Date(2026, 6, 1, 12);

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

it('counts the hours that really pass in nights when the clocks change', () => {
  const night = periodOf('22:00', '06:00');
  expect(lengthOf(night, new Date(2026, 2, 28))).toBe(7 * 60);
  expect(lengthOf(night, new Date(2026, 9, 24))).toBe(9 * 60);
  expect(durationText(lengthOf(periodOf('00:00', '23:00'), new Date(2026, 9, 25)))).toBe('(none)');
});

it.each([
  [8.5, '08:00', '17:00', true], // with a break
  [1 + 1 / 3, '10:00', '11:20', true],
  [8, '10:30', '11:30', false],
  [9, '22:00', '06:00', true], // when the clocks go back
  [9.25, '22:00', '06:00', false],
])('%d hours fit between %s and %s: %s', (hours, start, end, isPossible) => {
  expect(hasRoomFor(hours, { start, end })).toBe(isPossible);
});
