import { a } from '../../../../testing/records';
import { startOfDay } from '../../../infrastructure/utils/dates';
import { DiaryEntry, durationOf } from './diary-entry';
import { differenceBetween, isInPast, moveQuestion } from './entry-move';

it.each([
  ['2026-06-01T09:00', '2026-06-02T14:30', '1 day, 5 hours, 30 minutes later'],
  ['2026-06-02T14:30', '2026-06-01T09:00', '1 day, 5 hours, 30 minutes earlier'],
  ['2024-01-31T10:00', '2025-03-01T10:00', '1 year, 1 month, 1 day later'],
  ['2026-01-31T10:00', '2026-02-28T10:00', '1 month later'],
  ['2026-12-31T23:59:59', '2027-01-01T00:00', '1 second later'],
  // The clocks change on both of these Sundays.
  ['2026-03-28T10:00', '2026-03-29T10:00', '1 day later'],
  ['2026-10-24T10:00', '2026-10-25T11:00', '1 day, 1 hour later'],
])('from %s to %s it is %s', (from, to, text) => {
  expect(differenceBetween(new Date(from), new Date(to))).toBe(text);
});

it.each([
  ['10:15:40', false],
  ['10:15:00', false],
  ['10:14:59', true],
])('compares whole minutes: at 10:15:30, an entry at %s is in the past: %s', (start, expected) => {
  expect(isInPast(new Date(`2026-06-03T${start}`), new Date('2026-06-03T10:15:30'))).toBe(expected);
});

it('does not warn about an all-day entry that moves to today', () => {
  const [today, yesterday] = [0, 1].map(days => startOfDay(new Date(Date.now() - days * 86_400_000)));
  const entry = a(DiaryEntry, { startDate: '2024-06-03T00:00:00', duration: durationOf(0) });
  expect(String(moveQuestion(entry, today!))).not.toContain('in the past');
  expect(String(moveQuestion(entry, yesterday!))).toContain('in the past');
});

it('shows both dates in the question, and warns if the new one is in the past', () => {
  const entry = a(DiaryEntry, { startDate: '2024-06-03T14:30:00' });
  const text = String(moveQuestion(entry, new Date('2024-06-04T14:30')))
    .replace(/<[^>]+>|\s+/g, ' ')
    .replace(/ +/g, ' ');
  expect(text.trim()).toBe(
    'From: Mon 3rd Jun 2024 14:30 To: Tue 4th Jun 2024 14:30 Difference: 1 day later ' +
      'The new date is in the past. Are you sure you want to make this change?',
  );
});
