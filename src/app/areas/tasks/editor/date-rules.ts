import { withChanges } from '../../../infrastructure/utils/changes';
import { daysBetween, readDate } from '../../../infrastructure/utils/dates';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import { TaskDateMode, TaskDateModeBitValue as Bit } from '../task/date-mode';
import type { Task } from '../task/task';
import type { TaskTree } from '../task/task-tree';

/** What the dates of a task can be calculated from: the project, or another item. */
type DateReference = Pick<Task, 'startDate' | 'endDate' | 'endOffset'>;
type ProjectDates = Pick<Task, 'startDate' | 'endDate'>;

interface DateReferences {
  readonly project: DateReference;
  readonly section: DateReference;
  readonly previous: DateReference;
}

/** Adds calendar days. The local time of day stays the same when the clocks change. */
function moved(date: Date, days: number): Date {
  const later = new Date(date);
  later.setDate(later.getDate() + Math.trunc(days));
  const year = later.getFullYear();
  if (year >= 1900 && year <= 9999) return later;
  throw new UserFacingError('Too Many Days', 'The dates of a task must be between the years 1900 and 9999.');
}

export function isDurationMode(mode: TaskDateMode): boolean {
  return (mode & Bit.duration) === Bit.duration;
}

/** The dates that the task can depend on: under the root always the project's. Undefined if its parent is missing. */
export function referencesOf(task: Task, tree: TaskTree, dates: ProjectDates): DateReferences | undefined {
  const project = { ...dates, endOffset: 0 };
  if (!task.prevLevel) return { project, section: project, previous: project };
  const section = tree.tasks.find(({ serverId }) => serverId === task.prevLevel);
  return section && { project, section, previous: findPreviousItem(task, tree) ?? section };
}

/** The sibling before the task or, for a new task, the one added last. */
function findPreviousItem({ serverId, prevLevel }: Task, tree: TaskTree): Task | undefined {
  if (serverId === null) return tree.newestUnder(prevLevel);
  const siblings = tree.childrenOf({ serverId: prevLevel });
  return siblings[siblings.findIndex(sibling => sibling.serverId === serverId) - 1];
}

/**
 * Calculates the task's dates from its date mode. Returns it unchanged if a date that they depend on is missing. Throws
 * an error for the user if they are out of range.
 */
export function calculateStartAndEndDates(task: Task, references: DateReferences | undefined): Task {
  if (!references) return task;
  const { dateMode: mode, startOffset: delay } = task;
  const has = (bits: number) => (mode & bits) !== 0;
  const { project, section, previous } = references;
  const chosen = has(Bit.section) ? section : has(Bit.prevItem) && previous.endDate ? previous : project;

  const start = readDate(chosen.startDate);
  const end = readDate(chosen.endDate);
  const endWithDelay = end && moved(end, has(Bit.sequential) ? chosen.endOffset : -chosen.endOffset);
  const anchor = has(Bit.endOrSequential) ? endWithDelay : start;
  if (!anchor) return task;

  if (isDurationMode(mode)) {
    if (!start) return task;
    const [from, to] = [moved(start, delay), moved(anchor, delay)];
    return withDates(task, from, to, daysBetween(from, to));
  }
  if (has(Bit.end)) {
    const to = moved(anchor, -delay);
    return withDates(task, moved(to, -task.duration), to);
  }
  const from = moved(anchor, delay);
  return withDates(task, from, moved(from, task.duration));
}

/** With fixed dates the user enters both, and the duration is calculated from them. */
export function withDurationOfDates(task: Task): Task {
  const [start, end] = [readDate(task.startDate), readDate(task.endDate)];
  if (task.dateMode !== TaskDateMode.fixed || !start || !end) return task;
  return withChanges(task, { duration: daysBetween(start, end) });
}

function withDates(task: Task, start: Date, end: Date, duration = task.duration): Task {
  return withChanges(task, { startDate: start.toISOString(), endDate: end.toISOString(), duration });
}
