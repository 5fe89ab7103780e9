import { withChanges } from '../../../infrastructure/utils/changes';
import {
  TaskRecurrenceMonthMode,
  TaskRecurrencePattern,
  TaskRecurrenceWeekDay,
  TaskRecurrenceYearMode,
} from '../task/recurrence';
import type { Task } from '../task/task';

const days = [
  'recMonday',
  'recTuesday',
  'recWednesday',
  'recThursday',
  'recFriday',
  'recSaturday',
  'recSunday',
] as const;

function daysWhere(isDue: (place: number) => boolean): Partial<Task> {
  return Object.fromEntries(days.map((day, i) => [day, isDue(i)]));
}

const everyDay = daysWhere(() => true);
const weekdays = daysWhere(i => i < 5);
const noMonthOrYear: Partial<Task> = {
  recMonthMode: null,
  recDayOfMonth: null,
  recMonthOfYear: null,
  recMonthWeekDay: null,
  recMonthWeekNo: null,
  recYearMode: null,
};

/** Prepares a recurring task for saving: sets the weekdays on which it may fall. */
export function setDayAvailability(task: Task): Task {
  return task.compNew ? withChanges(task, changesOnSaving(task)) : task;
}

function changesOnSaving(task: Task): Partial<Task> {
  switch (task.recPattern) {
    case TaskRecurrencePattern.daily:
      return { ...noMonthOrYear, ...(task.recWeekdays ? weekdays : everyDay) };
    case TaskRecurrencePattern.weekly:
      return { ...noMonthOrYear, recWeekdays: false };
    case TaskRecurrencePattern.monthly:
      return daysOfMonthlyTask(task);
    case TaskRecurrencePattern.yearly:
      return everyDay;
    default:
      return {};
  }
}

function daysOfMonthlyTask({ recMonthMode, recMonthWeekDay }: Task): Partial<Task> {
  if (recMonthMode === TaskRecurrenceMonthMode.specificDate) return everyDay;
  if (recMonthMode !== TaskRecurrenceMonthMode.calculated) return daysWhere(() => false);
  if (recMonthWeekDay === TaskRecurrenceWeekDay.day) return everyDay;
  if (recMonthWeekDay === TaskRecurrenceWeekDay.weekday) return weekdays;
  const named =
    recMonthWeekDay === TaskRecurrenceWeekDay.sunday ? 6 : (recMonthWeekDay ?? 0) - TaskRecurrenceWeekDay.monday;
  return daysWhere(i => i === named);
}

/** Changes the recurrence rule, and fills in the fields that the new rule needs. */
export function withRule(task: Task, changes: Partial<Task>): Task {
  const changed = withChanges(task, changes);
  const { recPattern, recMonthMode, recYearMode, recDayOfMonth } = changed;
  if (changes.recPattern === TaskRecurrencePattern.monthly && !recMonthMode)
    return withRule(changed, { recMonthMode: TaskRecurrenceMonthMode.specificDate });
  const hasDay =
    (recPattern === TaskRecurrencePattern.monthly && recMonthMode === TaskRecurrenceMonthMode.specificDate) ||
    (recPattern === TaskRecurrencePattern.yearly && recYearMode === TaskRecurrenceYearMode.specificDate);
  return hasDay ? withChanges(changed, { recDayOfMonth: recDayOfMonth ?? 0 }) : changed;
}
