import type { GanttRow } from '../../../components/mlo-gantt/gantt-row';
import { type Span, toDays } from '../../../components/mlo-gantt/time-axis';
import { readDate } from '../../../infrastructure/utils/dates';
import type { Task } from '../task/task';
import type { TaskTree } from '../task/task-tree';

/** The items of a task list in the order of their tree, with their bars; its root heads them all and has none. */
export function timelineRows(tree: TaskTree): GanttRow<Task>[] {
  const rowsBelow = (parent: Pick<Task, 'serverId'>, level: number): GanttRow<Task>[] =>
    tree.childrenOf(parent).flatMap(task => {
      const children = tree.childrenOf(task);
      return [rowOf(task, children, level), ...rowsBelow(task, level + 1)];
    });
  return rowsBelow({ serverId: 0 }, 1);
}

function rowOf(task: Task, children: readonly Task[], level: number): GanttRow<Task> {
  return {
    item: task,
    id: task.uuid,
    label: task.displayText,
    kind: task.compNew ? 'recurring' : task.nestedSection ? 'section' : 'item',
    level,
    isParent: children.length > 0,
    done: task.completePercent / 100,
    ...(children.length ? spanOfAll(children.map(datesOf)) : datesOf(task)),
  };
}

/** What has items spans these, whatever its own dates are; what lies deeper does not count. */
function spanOfAll(spans: readonly Span[]): Span {
  return { from: Math.min(...spans.map(({ from }) => from)), to: Math.max(...spans.map(({ to }) => to)) };
}

function datesOf({ startDate, endDate }: Task): Span {
  const [start, end] = [readDate(startDate), readDate(endDate)];
  return { from: start ? toDays(start) : Infinity, to: end ? toDays(end) : -Infinity };
}
