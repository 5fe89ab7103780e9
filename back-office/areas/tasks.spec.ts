import { expect, test } from '@playwright/test';
import { Office } from '../office.ts';
import { occurrencesOf } from './recurring-tasks.ts';
import { blankTask, type Task, yes } from './task.ts';

const everyDay = {
  ...{ recMonday: yes, recTuesday: yes, recWednesday: yes, recThursday: yes, recFriday: yes },
  ...{ recSaturday: yes, recSunday: yes },
} as const;
const of2026 = { startDate: '2026-01-01T00:00:00', endDate: '2026-12-31T00:00:00' };

const rules: [string, Partial<Task>, string][] = [
  ['every third day', { ...everyDay, recRepeat: 3 }, '01-01 01-04 01-07'],
  ['every second Monday', { recMonday: yes, recPattern: 1, recRepeat: 2 }, '01-12 01-26 02-09'],
  ['on the 31st', { ...everyDay, recPattern: 2, recMonthMode: 1, recDayOfMonth: 31 }, '01-31 03-31 05-31'],
  [
    'on the last weekday',
    { ...everyDay, recPattern: 2, recMonthMode: 2, recMonthWeekNo: 4, recMonthWeekDay: 1 },
    '01-30 02-27 03-31',
  ],
  [
    'on the second Tuesday',
    { recTuesday: yes, recPattern: 2, recMonthMode: 2, recMonthWeekNo: 1, recMonthWeekDay: 4 },
    '01-13 02-10 03-10',
  ],
  ['on 1 March', { ...everyDay, recPattern: 3, recYearMode: 1, recMonthOfYear: 2, recDayOfMonth: 1 }, '03-01'],
];

for (const [name, rule, days] of rules)
  test(`finds the dates of a task that is due ${name}`, () => {
    const dates = occurrencesOf({ ...blankTask(), ...of2026, ...rule }).map(({ startDate }) => startDate.slice(5, 10));
    expect(dates.slice(0, 3).join(' ')).toBe(days);
  });

test('every sample task list has one root, and a parent for each of its items', () => {
  const office = new Office();
  const lists = office.companies.flatMap(({ id }) => office.booksOf(id).taskLists);
  for (const { tasks } of lists) {
    const ids = new Set(tasks.map(({ id }) => id));
    expect(ids.size).toBe(tasks.length);
    expect(tasks.filter(({ id }) => id === 0)).toHaveLength(1);
    expect(tasks.filter(({ prevLevel }) => !ids.has(prevLevel))).toEqual([]);
  }
  const [long] = office.booksOf(3).taskLists;
  expect(long!.tasks).toHaveLength(2001);
  expect(long!.tasks.filter(({ prevLevel }) => prevLevel === long!.tasks[1]!.id)).toHaveLength(1000);
});
