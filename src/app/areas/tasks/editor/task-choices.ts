import { PickListItem } from '../../../services/reference/pick-list-item';
import { TaskDateMode } from '../task/date-mode';
import {
  TaskRecurrenceMonthMode,
  TaskRecurrenceMonthWeekNumber,
  TaskRecurrencePattern,
  TaskRecurrenceWeekDay,
  TaskRecurrenceYearMode,
} from '../task/recurrence';

/** Keeps the options in the order given, instead of sorting them by description. */
function inOrder(options: readonly (readonly [value: number, text: string])[]): readonly PickListItem[] {
  return options.map(([value, text], order) => new PickListItem(value, text, undefined, undefined, order));
}

export const TaskDateModePickListItems = inOrder([
  [TaskDateMode.fixed, 'Fixed'],
  [TaskDateMode.projectStart, 'Project Start'],
  [TaskDateMode.projectDuration, 'Project Duration'],
  [TaskDateMode.projectEnd, 'Project End'],
  [TaskDateMode.sectionStart, 'Section Start'],
  [TaskDateMode.sectionDuration, 'Section Duration'],
  [TaskDateMode.sectionEnd, 'Section End'],
  [TaskDateMode.sectionSequential, 'Section Sequential'],
  [TaskDateMode.prevItemStart, 'Previous Item Start'],
  [TaskDateMode.prevItemDuration, 'Previous Item Duration'],
  [TaskDateMode.prevItemEnd, 'Previous Item End'],
  [TaskDateMode.prevItemSequential, 'Previous Item Sequential'],
]);

export const TaskRecurrencePatternPickListItems = inOrder([
  [TaskRecurrencePattern.daily, 'Daily'],
  [TaskRecurrencePattern.weekly, 'Weekly'],
  [TaskRecurrencePattern.monthly, 'Monthly'],
  [TaskRecurrencePattern.yearly, 'Yearly'],
]);

export const TaskRecurrenceMonthModePickListItems = inOrder([
  [TaskRecurrenceMonthMode.specificDate, 'Day'],
  [TaskRecurrenceMonthMode.calculated, 'The'],
]);

export const TaskRecurrenceYearModePickListItems = inOrder([
  [TaskRecurrenceYearMode.specificDate, 'On'],
  [TaskRecurrenceYearMode.calculated, 'On The'],
]);

export const TaskRecurrenceMonthWeekNumberPickListItems = inOrder([
  [TaskRecurrenceMonthWeekNumber.first, 'First'],
  [TaskRecurrenceMonthWeekNumber.second, 'Second'],
  [TaskRecurrenceMonthWeekNumber.third, 'Third'],
  [TaskRecurrenceMonthWeekNumber.fourth, 'Fourth'],
  [TaskRecurrenceMonthWeekNumber.last, 'Last'],
]);

export const TaskRecurrenceWeekDayPickListItems = inOrder([
  [TaskRecurrenceWeekDay.day, 'Day'],
  [TaskRecurrenceWeekDay.weekday, 'Weekday'],
  [TaskRecurrenceWeekDay.monday, 'Monday'],
  [TaskRecurrenceWeekDay.tuesday, 'Tuesday'],
  [TaskRecurrenceWeekDay.wednesday, 'Wednesday'],
  [TaskRecurrenceWeekDay.thursday, 'Thursday'],
  [TaskRecurrenceWeekDay.friday, 'Friday'],
  [TaskRecurrenceWeekDay.saturday, 'Saturday'],
  [TaskRecurrenceWeekDay.sunday, 'Sunday'],
]);

const months = 'January, February, March, April, May, June, July, August, September, October, November, December'.split(
  ', ',
);
export const TaskRecurrenceMonthPickListItems = inOrder(months.map((name, month) => [month, name] as const));
