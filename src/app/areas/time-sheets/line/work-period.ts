import { readDate } from '../../../infrastructure/utils/dates';
import { roundTo } from '../../../infrastructure/utils/money';
import { minutesOf, minutesOfDay, timeOfDay } from '../sheet/time-of-day';
import type { TimeSheetLine } from '../sheet/time-sheet';

/** Start and end of work, as "HH:mm". An end before the start is on the next day. */
interface WorkPeriod {
  readonly start: string;
  readonly end: string;
}

/** The times with which the calculator opens: those of the line, or a default. */
export function periodOf(start: string, end: string): WorkPeriod {
  return { start: timeOfDay(minutesOf(start) ?? 9 * 60), end: timeOfDay(minutesOf(end) ?? 10 * 60 + 30) };
}

export function isOvernight({ start, end }: WorkPeriod): boolean {
  return end < start;
}

/**
 * The length in minutes on a given date, including the hour gained or lost when the clocks change. 0 if the period lies
 * within the lost hour.
 */
export function lengthOf(period: WorkPeriod, date: string): number {
  const day = readDate(date) ?? new Date();
  const at = (time: string, daysLater = 0) =>
    new Date(day.getFullYear(), day.getMonth(), day.getDate() + daysLater, 0, minutesOf(time)!).getTime();
  return Math.max((at(period.end, Number(isOvernight(period))) - at(period.start)) / 60_000, 0);
}

export function hasRoomFor(hours: number, period: WorkPeriod, date: string): boolean {
  return roundTo(hours * 60, 0) <= lengthOf(period, date);
}

/**
 * The hours of a line that moves to another date. Those calculated from start and end are calculated again, as the
 * clocks may change that night.
 */
export function hoursOn(newDate: string, line: TimeSheetLine): number | null {
  const { date, hours, startTime: start, endTime: end } = line;
  const isCalculated = start && end && hours === lengthOf({ start, end }, date) / 60;
  return isCalculated ? lengthOf({ start, end }, newDate) / 60 : hours;
}

/** "1 hour, 30 minutes"; "(none)" for no time at all, and for a whole day, which nobody works. */
export function durationText(minutes: number): string {
  const parts = [
    { count: Math.floor(minutes / minutesOfDay), unit: 'day' },
    { count: Math.floor((minutes % minutesOfDay) / 60), unit: 'hour' },
    { count: minutes % 60, unit: 'minute' },
  ];
  const text = parts
    .filter(({ count }) => count)
    .map(({ count, unit }) => `${count} ${unit}${count === 1 ? '' : 's'}`)
    .join(', ');
  return text && text !== '1 day' ? text : noDuration;
}

export const noDuration = '(none)';
