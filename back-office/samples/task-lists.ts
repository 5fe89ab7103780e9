import { TaskRecurrencePattern } from '../../src/app/areas/tasks/task/recurrence.ts';
import type { Contract } from '../areas/contracts.ts';
import { blankTask, no, noTaskDate, type Task, yes } from '../areas/task.ts';
import { firstIdOf, repeat, type TaskList } from '../areas/tasks.ts';
import { daysFromToday, midnight } from '../dates.ts';
import { numberOrNone, type RowOf, rowsOf } from './rows.ts';

const columns = {
  /** "2.1.3" is a child of "2.1". */
  reference: String,
  kind: String,
  title: String,
  /** In per cent of the job's duration. Empty if the item has no dates. */
  start: numberOrNone,
  end: numberOrNone,
  /** "/" begins a new line. */
  text: (cell: string) => cell.replaceAll(' / ', '\r\n'),
};
type Row = RowOf<typeof columns>;

/** What a task list takes from the document that it belongs to. */
export type TaskListOwner = Pick<
  Contract,
  'taskItemNumber' | 'assignedTo' | 'projectStartDate' | 'projectEndDate' | 'address1' | 'address2' | 'addressTown'
> &
  Pick<Contract, 'addressCounty' | 'postCode' | 'variations'> & { name: string };

export function taskListsFor(programme: string, owners: readonly TaskListOwner[]): TaskList[] {
  const rows = rowsOf(columns, programme);
  return owners.flatMap(owner => (owner.taskItemNumber ? [taskListFor(owner, owner.taskItemNumber, rows)] : []));
}

function taskListFor(owner: TaskListOwner, id: number, rows: readonly Row[]): TaskList {
  const first = firstIdOf(id);
  const idOf = new Map(rows.map(({ reference }, i) => [reference, first + i]));
  const root: Task = { ...blankTask(), multilineText: owner.name, title: 'Tasks', quoteNo: id };
  const tasks = rows.map((row, i) => {
    const prevLevel = idOf.get(row.reference.replace(/\.?\d+$/, '')) ?? 0;
    return { ...taskOf(row, i, owner), id: first + i, prevLevel, quoteNo: id };
  });
  const list = { id, tasks: [root, ...tasks], lastTaskId: first + rows.length - 1 };
  for (const task of list.tasks.filter(({ compNew }) => compNew === yes)) repeat(task, list);
  return list;
}

function taskOf({ reference, kind, title, start, end, text }: Row, i: number, owner: TaskListOwner): Task {
  const from = dayAt(start, owner);
  const to = dayAt(end, owner);
  const percent =
    from === null || to === null ? 0 : Math.round(Math.min(Math.max((100 * -from) / (to - from || 1), 0), 100));
  const item = kind === 'task' && i % 3 === 0 ? owner.variations[0]?.itemReferences[i % 7] : undefined;
  return {
    ...blankTask(),
    itemRef: reference,
    title,
    multilineText: text ? `${title}\r\n${text}` : title,
    orderBy: i + 1,
    itemNumber: i + 1,
    nestedSection: kind === 'section' ? yes : no,
    assignedTo: kind === 'section' ? '' : owner.assignedTo,
    autoAssign: kind === 'section' ? no : yes,
    addToDiary: kind === 'task' && i % 2 ? yes : no,
    startDate: from === null ? noTaskDate : midnight(daysFromToday(from)),
    endDate: to === null ? noTaskDate : midnight(daysFromToday(to)),
    duration: (to ?? 0) - (from ?? 0),
    completePercent: percent,
    completed: percent === 100 ? yes : no,
    completeDate: percent === 100 ? `${daysFromToday(to!)}T16:30:00` : noTaskDate,
    ...(kind === 'weekly' && { compNew: yes, recPattern: TaskRecurrencePattern.weekly, recRepeat: 1, recMonday: yes }),
    vivovOvevavItemNum: item?.vivovOvevavItemNum ?? 0,
    vivovOvevavItemRef: item?.itemReference ?? '',
    address1: owner.address1,
    address2: owner.address2,
    addressTown: owner.addressTown,
    addressCounty: owner.addressCounty,
    addressPostCode: owner.postCode,
  };
}

/** The date at this percentage of the job's duration, in days from today. */
function dayAt(percent: number | null, { projectStartDate, projectEndDate }: TaskListOwner): number | null {
  if (percent === null || projectStartDate < '1901') return null;
  const today = Date.parse(daysFromToday(0));
  const [start, end] = [projectStartDate, projectEndDate].map(date => (Date.parse(date) - today) / 86_400_000);
  return Math.round(start! + (percent / 100) * (end! - start!));
}
