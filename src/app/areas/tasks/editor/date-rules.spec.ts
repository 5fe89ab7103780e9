import { a } from '../../../../testing/records';
import { localDay, localMoment } from '../../../infrastructure/utils/dates';
import { TaskDateMode as Mode } from '../task/date-mode';
import { Task } from '../task/task';
import { TaskTree } from '../task/task-tree';
import { calculateStartAndEndDates, referencesOf, withDurationOfDates } from './date-rules';

const project = { startDate: '2024-02-05', endDate: '2024-03-01' };
const item = (serverId: number | null, prevLevel: number, fields: Partial<Task> = {}) =>
  a(Task, { serverId, prevLevel, sortOrder: serverId ?? 0, ...fields });
const root = item(0, 0);
const section = item(1, 0, { startDate: '2024-02-07', endDate: '2024-02-23', endOffset: 2 });
const before = item(2, 1, { startDate: '2024-02-12', endDate: '2024-02-16', endOffset: 1 });
const edited = item(3, 1, { startDate: '2024-04-01', endDate: '2024-04-02' });
const after = item(4, 1, { startDate: '2024-05-01', endDate: '2024-05-02' });

const placed = (task: Task, tasks = [root, section, before, edited, after], dates = project) => {
  const { startDate, endDate, duration } = calculateStartAndEndDates(
    task,
    referencesOf(task, new TaskTree(tasks), dates),
  );
  return `${localDay(startDate).slice(5)} to ${localDay(endDate).slice(5)}, ${duration}`;
};

it.each([
  ['projectStart', 2, 5, '02-07 to 02-12, 5'],
  ['projectStart', -2, 5, '02-03 to 02-08, 5'],
  ['projectStart', 1.5, 5, '02-06 to 02-11, 5'],
  ['projectEnd', 2, 5, '02-23 to 02-28, 5'],
  ['projectEnd', 0, 40, '01-21 to 03-01, 40'],
  ['projectDuration', 2, 5, '02-07 to 03-03, 25'],
  ['prevItemStart', 0, 3, '02-12 to 02-15, 3'],
  ['prevItemEnd', 2, 3, '02-10 to 02-13, 3'],
  ['prevItemDuration', 2, 9, '02-14 to 02-17, 3'],
  ['prevItemSequential', 2, 3, '02-19 to 02-22, 3'],
  ['sectionStart', 1, 4, '02-08 to 02-12, 4'],
  ['sectionEnd', 0, 4, '02-17 to 02-21, 4'],
  ['sectionDuration', 1, 4, '02-08 to 02-22, 14'],
  ['sectionSequential', 0, 4, '02-25 to 02-29, 4'],
  ['fixed', 1, 2, '02-06 to 02-08, 2'],
] as const)('%s with a delay of %d and a duration of %d gives %s', (mode, startOffset, duration, dates) => {
  const fields = { ...edited, dateMode: Mode[mode], startOffset, duration };
  expect(placed(a(Task, { ...fields, endOffset: 7 }))).toBe(dates);
});

const follows = { dateMode: Mode.prevItemSequential, duration: 1 };
it.each([
  ['the previous item', item(4, 1, follows), '04-02 to 04-03, 1'],
  ['the last item if it is new', item(null, 1, follows), '05-02 to 05-03, 1'],
  ['its section if it is the first item', item(2, 1, follows), '02-25 to 02-26, 1'],
  ['the project if it is at the top level', item(1, 0, follows), '03-01 to 03-02, 1'],
])('starts a task after %s', (_, task, dates) => {
  expect(placed(task)).toBe(dates);
});

it.each([
  ['a project without dates', item(5, 0, { dateMode: Mode.projectEnd }), { startDate: null, endDate: null }],
  ['a missing section', item(5, 9, { dateMode: Mode.projectStart }), project],
  ['a section without dates', item(3, 1, { dateMode: Mode.sectionEnd }), project],
])('does not change a task in %s', (_, task, dates) => {
  const tasks = [root, item(1, 0), task];
  expect(calculateStartAndEndDates(task, referencesOf(task, new TaskTree(tasks), dates))).toBe(task);
});

it.each([
  [Mode.projectStart, 0, 300_000_000],
  [Mode.projectStart, 3_000_000, 0],
  [Mode.projectEnd, 0, 50_000],
])('explains that dates are out of range (mode %d, delay %d, duration %d)', (dateMode, startOffset, duration) => {
  expect(() => placed(item(5, 0, { dateMode, startOffset, duration }))).toThrow('between the years 1900 and 9999');
});

it('keeps the time of day when the clocks change', () => {
  const task = item(5, 0, { dateMode: Mode.projectStart, startOffset: 1, duration: 217 });
  const dates = { startDate: '2024-03-30T08:00', endDate: null };
  const { startDate, endDate } = calculateStartAndEndDates(task, referencesOf(task, new TaskTree([root]), dates));
  expect([startDate, endDate].map(date => localMoment(new Date(date!)))).toEqual([
    '2024-03-31T08:00:00+01:00',
    '2024-11-03T08:00:00Z',
  ]);
});

it('calculates the duration if the user enters the dates, whatever their times', () => {
  const task = a(Task, { startDate: '2024-02-05T15:20', endDate: '2024-02-09', duration: 1 });
  expect(withDurationOfDates(task).duration).toBe(4);
  expect(withDurationOfDates(a(Task, { ...task, endDate: null })).duration).toBe(1);
  expect(withDurationOfDates(a(Task, { ...task, dateMode: Mode.projectStart })).duration).toBe(1);
});
