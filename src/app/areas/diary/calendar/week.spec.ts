import { a } from '../../../../testing/records';
import { DiaryEntry, durationOf } from '../entry/diary-entry';
import { groupByDay, relevantDay } from '../entry/schedule-day';
import { clockTimesOf, firstDay, scrollTime, scrollTimeOfDay, weekTitle } from './week';

it.each([
  ['2024-06-03', '2024-06-10', '3rd - 9th Jun 2024'],
  ['2024-06-24', '2024-07-01', '24th Jun - 30th Jun 2024'],
  ['2024-12-30', '2025-01-06', '30th Dec 2024 - 5th Jan 2025'],
  ['2026-03-23', '2026-03-30', '23rd - 29th Mar 2026'],
])('the week from %s up to %s is called %s', (start, end, title) => {
  expect(weekTitle({ start: new Date(`${start}T00:00`), end: new Date(`${end}T00:00`) })).toBe(title);
});

const now = new Date('2026-06-03T10:15:30');
const at = (startDate: string, fields: Partial<DiaryEntry> = {}) => a(DiaryEntry, { startDate, ...fields });

it.each([
  { name: 'the active entry', starts: ['2026-06-03T08:00'], active: '2025-01-02T09:00', day: '2025-01-02' },
  { name: 'today, when it has entries', starts: ['2026-07-01T08:00', '2026-06-03T08:00'], day: '2026-06-03' },
  { name: 'the next entry', starts: ['', '2026-06-02T08:00', '2026-06-20T08:00'], day: '2026-06-20' },
  { name: 'today, when all is over', starts: ['2026-06-02T08:00'], day: '2026-06-03' },
  { name: 'today, when there is nothing', starts: [], day: '2026-06-03' },
])('a week opens on $name', ({ starts, active, day }) => {
  const entries = starts.map(start => at(start));
  expect(firstDay(groupByDay(entries), active ? at(active) : null, now)).toBe(day);
});

it.each([
  { active: at('2026-06-03T09:15'), week: '07:15:00', day: '08:15:00' },
  { active: at('2026-06-03T03:15'), week: '03:15:00', day: '02:15:00' },
  { active: at('2026-06-03T02:30', { duration: durationOf(30) }), week: '02:30:00', day: '00:00:00' },
  { active: at('2026-06-03T00:00'), week: '08:15:30', day: '09:15:30' },
])('for an entry at $active.startDate, the week scrolls to $week and the day to $day', ({ active, week, day }) => {
  expect([scrollTime(active, now), scrollTimeOfDay(active, now)]).toEqual([week, day]);
});

it.each([
  { start: '2026-03-28T22:00', hours: 5, end: '04:00' },
  { start: '2026-10-24T22:00', hours: 5, end: '02:00' },
])('a shift of $hours hours from $start ends at $end in the week and in the schedule', ({ start, hours, end }) => {
  const shift = at(start, { duration: durationOf(hours * 60) });
  expect(shift.endTime).toBe(end);
  expect(clockTimesOf(shift).end).toContain(`T${end}`);
});

it('groups entries by the day on which they start, and finds the day to scroll to', () => {
  const entries = [
    at('2026-06-20T08:00', { id: 4 }),
    at('2026-05-01T23:00', { id: 2, duration: durationOf(120) }),
    at('', { id: 5 }),
    at('2026-05-01T00:00', { id: 1 }),
  ];
  const days = groupByDay(entries);
  expect(days.map(day => [day.date, ...day.entries.map(({ id }) => id)])).toEqual([
    ['2026-05-01', 1, 2],
    ['2026-06-20', 4],
  ]);
  expect(relevantDay(days, null, now)?.date).toBe('2026-06-20');
  expect(relevantDay(days, at('', { id: 2 }), now)?.date).toBe('2026-05-01');
  expect(relevantDay(days, at('', { id: 9 }), now)?.date).toBe('2026-06-20');
  expect(relevantDay(days.slice(0, 1), null, now)).toBeUndefined();
});
