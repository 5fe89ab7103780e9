import { a } from '../../../../testing/records';
import { visibleRows } from '../../../components/mlo-gantt/gantt-row';
import { Task } from '../task/task';
import { TaskTree } from '../task/task-tree';
import { timelineRows } from './timeline-rows';

let nextId = 1;
const item = (itemRef: string, prevLevel: number, dates: string, fields: Partial<Task> = {}) => {
  const [startDate = null, endDate = null] = dates.split(' to ').map(day => (day ? `2026-03-${day}T00:00:00` : null));
  const serverId = nextId++;
  return a(Task, { uuid: itemRef, serverId, sortOrder: serverId, itemRef, prevLevel, startDate, endDate, ...fields });
};
const march = (day: number) => Number.isFinite(day) && new Date(day * 86_400_000).getUTCDate();

it('a bar spans the items directly below its own, and is left out if a date is missing', () => {
  const section = { nestedSection: true };
  const list = new TaskTree([
    a(Task, { serverId: 0, multilineText: 'School' }),
    item('1', 0, '01 to 02', section),
    item('1.1', 1, '03 to 07', { completePercent: 50 }),
    item('1.2', 1, '05 to 20', { ...section, compNew: true }),
    item('1.2.1', 3, '06 to 30'),
    item('2', 0, '01 to 02', section),
    item('2.1', 5, '', { title: 'Signs' }),
    item('3', 0, '04'),
    item('4', 0, '09 to 04', section),
  ]);
  const rows = timelineRows(list);
  expect(rows.map(row => [row.id, row.kind, row.level, row.isParent, march(row.from), march(row.to)])).toEqual([
    ['1', 'section', 1, true, 3, 20],
    ['1.1', 'item', 2, false, 3, 7],
    ['1.2', 'recurring', 2, true, 6, 30],
    ['1.2.1', 'item', 3, false, 6, 30],
    ['2', 'section', 1, true, false, false],
    ['2.1', 'item', 2, false, false, false],
    ['3', 'item', 1, false, 4, false],
    ['4', 'section', 1, false, 4, 9],
  ]);
  expect(rows[1]).toMatchObject({ label: '1.1', done: 0.5 });
  expect(rows[5]!.label).toBe('Signs');

  const shown = (...open: string[]) => visibleRows(rows, new Set(open)).map(({ id }) => id);
  expect(shown()).toEqual(['1', '2', '3', '4']);
  expect(shown('1', '2')).toEqual(['1', '1.1', '1.2', '2', '2.1', '3', '4']);
  expect(shown('1.2')).toEqual(['1', '2', '3', '4']);
});
