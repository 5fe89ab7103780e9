import { a } from '../../../../testing/records';
import { Task } from '../task/task';
import { setDayAvailability, withRule } from './recurrence-rules';

const daysOf = (task: Task) =>
  [
    task.recMonday,
    task.recTuesday,
    task.recWednesday,
    task.recThursday,
    task.recFriday,
    task.recSaturday,
    task.recSunday,
  ]
    .map(isDue => (isDue ? 'x' : '-'))
    .join('');

it.each([
  ['daily', {}, 'xxxxxxx'],
  ['daily on weekdays', { recWeekdays: true }, 'xxxxx--'],
  ['weekly, as ticked', { recPattern: 1, recTuesday: true, recSunday: true }, '-x----x'],
  ['on a day of the month', { recPattern: 2, recMonthMode: 1 }, 'xxxxxxx'],
  ['on the last day of the month', { recPattern: 2, recMonthMode: 2, recMonthWeekNo: 4 }, 'xxxxxxx'],
  ['on the first weekday', { recPattern: 2, recMonthMode: 2, recMonthWeekDay: 1 }, 'xxxxx--'],
  ['on the first Monday', { recPattern: 2, recMonthMode: 2, recMonthWeekDay: 3 }, 'x------'],
  ['on the first Sunday', { recPattern: 2, recMonthMode: 2, recMonthWeekDay: 2 }, '------x'],
  ['on the first of nothing', { recPattern: 2, recMonthMode: 2, recMonthWeekDay: null }, '-------'],
  ['monthly without a mode', { recPattern: 2, recMonday: true }, '-------'],
  ['yearly', { recPattern: 3, recYearMode: 2, recMonthWeekDay: 3 }, 'xxxxxxx'],
  ['of a newer kind', { recPattern: 4 as never, recFriday: true }, '----x--'],
] as const)('a task that is due %s may fall on %s', (_, rule, days) => {
  expect(daysOf(setDayAvailability(a(Task, { compNew: true, ...rule })))).toBe(days);
});

it('clears the fields that the pattern does not use, but none of other tasks', () => {
  const rule = { recWeekdays: true, recMonthMode: 1, recDayOfMonth: 3, recYearMode: 2, recMonthOfYear: 5 } as const;
  const saved = (fields: Partial<Task>) => setDayAvailability(a(Task, { ...rule, compNew: true, ...fields }));
  const cleared = { recMonthMode: null, recDayOfMonth: null, recYearMode: null, recMonthOfYear: null };
  expect(saved({ recPattern: 0 })).toMatchObject({ ...cleared, recWeekdays: true });
  expect(saved({ recPattern: 1 })).toMatchObject({ ...cleared, recWeekdays: false });
  expect(saved({ recPattern: 2 })).toMatchObject(rule);
  expect(saved({ compNew: false })).toMatchObject({ ...rule, recMonday: false });
});

it.each([
  [{ recPattern: 2 }, { recMonthMode: 1, recDayOfMonth: 0 }],
  [{ recPattern: 3 }, { recYearMode: null, recDayOfMonth: null }],
  [{ recPattern: 3, recYearMode: 1 }, { recDayOfMonth: 0 }],
  [
    { recPattern: 2, recMonthMode: 2 },
    { recMonthMode: 2, recDayOfMonth: null },
  ],
] as const)('changing the rule to %j also sets %j', (rule, fields) => {
  const saved = a(Task, { recMonthMode: null, recYearMode: null, recDayOfMonth: null });
  expect(withRule(saved, rule)).toMatchObject(fields);
});
