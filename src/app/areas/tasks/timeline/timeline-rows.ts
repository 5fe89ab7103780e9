import type { GanttRow } from '../../../components/mlo-gantt/gantt-row';
import { type Span, toDays } from '../../../components/mlo-gantt/time-axis';
import { readDate } from '../../../infrastructure/utils/dates';
import type { Task } from '../task/task';
import type { TaskTree } from '../task/task-tree';

/** A timeline row for each item, in the order of the tree. The root has none. */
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

/** An item with children spans their dates, whatever its own are. Deeper descendants don't count. */
function spanOfAll(spans: readonly Span[]): Span {
  return { from: Math.min(...spans.map(({ from }) => from)), to: Math.max(...spans.map(({ to }) => to)) };
}

function datesOf({ startDate, endDate }: Task): Span {
  const [start, end] = [readDate(startDate), readDate(endDate)];
  const [from, to] = [start ? toDays(start) : Infinity, end ? toDays(end) : -Infinity];
  return start && end && to < from ? { from: to, to: from } : { from, to }; // users can enter an end before the start
}
