import {
  TaskRecurrenceMonthMode,
  TaskRecurrenceMonthWeekNumber,
  TaskRecurrencePattern,
  TaskRecurrenceWeekDay,
} from '../../src/app/areas/tasks/task/recurrence.ts';
import { daysFromToday } from '../dates.ts';
import { noTaskDate, type Task, yes } from './task.ts';

const maxOccurrences = 60;
const dayLength = 86_400_000;
const dayOf = (text: string): number => Date.parse(text.slice(0, 10)) / dayLength;
const dateOf = (day: number): Date => new Date(day * dayLength);
const textOf = (day: number): string => `${dateOf(day).toISOString().slice(0, 10)}T00:00:00`;

/** The dates of a recurring task from its start to its end, or for one year if it has no end date. */
export function occurrencesOf(task: Task): { startDate: string; endDate: string }[] {
  const first = dayOf(task.startDate === noTaskDate ? daysFromToday(0) : task.startDate);
  const last = task.endDate === noTaskDate || dayOf(task.endDate) <= first ? first + 365 : dayOf(task.endDate);
  const days = Array.from({ length: last - first + 1 }, (_, i) => first + i);
  return days
    .filter(day => isDue(task, day, first))
    .slice(0, maxOccurrences)
    .map(day => ({ startDate: textOf(day), endDate: textOf(day + Math.floor(task.recDuration)) }));
}

function isDue(task: Task, day: number, first: number): boolean {
  const [date, start] = [dateOf(day), dateOf(first)];
  const flags = [
    ...[task.recSunday, task.recMonday, task.recTuesday, task.recWednesday],
    ...[task.recThursday, task.recFriday, task.recSaturday],
  ];
  if (flags[date.getUTCDay()] !== yes) return false;

  const isTurn = (passed: number) => passed % Math.max(1, Math.floor(task.recRepeat)) === 0;
  const years = date.getUTCFullYear() - start.getUTCFullYear();
  switch (task.recPattern) {
    case TaskRecurrencePattern.daily:
      return isTurn(day - first);
    case TaskRecurrencePattern.weekly:
      return isTurn(Math.floor((day + 3) / 7) - Math.floor((first + 3) / 7)); // weeks begin on a Monday
    case TaskRecurrencePattern.monthly:
      return isTurn(12 * years + date.getUTCMonth() - start.getUTCMonth()) && isDayOf(task, task.recMonthMode, date);
    case TaskRecurrencePattern.yearly:
      return isTurn(years) && date.getUTCMonth() === task.recMonthOfYear && isDayOf(task, task.recYearMode, date);
  }
}

/** Monthly and yearly tasks are due on a fixed day of the month, or on one such as "the second Tuesday". */
function isDayOf(task: Task, mode: TaskRecurrenceMonthMode | null, date: Date): boolean {
  if (mode !== TaskRecurrenceMonthMode.calculated) return date.getUTCDate() === task.recDayOfMonth;
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth()];
  const dates = Array.from({ length: 31 }, (_, i) => new Date(Date.UTC(year, month, i + 1)));
  const candidates = dates.filter(other => other.getUTCMonth() === month && isKind(task.recMonthWeekDay, other));
  const place = task.recMonthWeekNo === TaskRecurrenceMonthWeekNumber.last ? -1 : (task.recMonthWeekNo ?? 0);
  return candidates.at(place)?.getTime() === date.getTime();
}

function isKind(kind: TaskRecurrenceWeekDay | null, date: Date): boolean {
  const weekday = date.getUTCDay();
  if (kind === TaskRecurrenceWeekDay.weekday) return weekday > 0 && weekday < 6;
  return kind === TaskRecurrenceWeekDay.day || kind === weekday + TaskRecurrenceWeekDay.sunday;
}
