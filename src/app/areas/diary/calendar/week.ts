import { formatOrdinalDate } from '../../../components/pipes/mlo-date.pipe';
import { formatDate, localDay, readDate, startOfDay } from '../../../infrastructure/utils/dates';
import type { DiaryEntry } from '../entry/diary-entry';
import { relevantDay, type ScheduleDay } from '../entry/schedule-day';

/** The days that a calendar shows; `end` is exclusive. */
export interface ShownDays {
  readonly start: Date;
  readonly end: Date;
}

/** "3rd - 9th Jun 2024". The first date has its own month and year where those of `end` differ. */
export function weekTitle({ start, end }: ShownDays): string {
  const isOther = (pattern: string) => formatDate(start, pattern) !== formatDate(end, pattern);
  const first = `doo${isOther('yyyy-MM') ? ' MMM' : ''}${isOther('yyyy') ? ' yyyy' : ''}`;
  return `${formatOrdinalDate(start, first)} - ${formatOrdinalDate(startOfDay(end, -1), 'doo MMM yyyy')}`;
}

/** The day whose week a calendar opens on: that of the active entry, else today or the next day with entries. */
export function firstDay(days: readonly ScheduleDay[], active: DiaryEntry | null, now = new Date()): string {
  return localDay(active?.startDate) || (relevantDay(days, null, now)?.date ?? localDay(now));
}

/** The local times between which an entry is drawn, even if the clocks change in between. */
export function clockTimesOf({ startDate, endDate }: DiaryEntry): { start: string; end?: string } {
  const [start, end] = [startDate, endDate].map(date => formatDate(date, "yyyy-MM-dd'T'HH:mm"));
  return { start: start!, ...(end && { end }) };
}

/** The time of day at the top of a week: two hours before the active entry, or before now. */
export function scrollTime(active: DiaryEntry | null, now = new Date()): string {
  const reference = (active?.allDay === false ? readDate(active.startDate) : null) ?? now;
  const hours = reference.getHours();
  return `${hours > 3 ? hours - 2 : hours}:${formatDate(reference, 'mm:ss')}`.padStart(8, '0');
}

/** The same for a single day, which has room for less. */
export function scrollTimeOfDay(entry: DiaryEntry, now = new Date()): string {
  if (entry.allDay) return `${Math.max(now.getHours() - 1, 0)}:${formatDate(now, 'mm:ss')}`.padStart(8, '0');
  const start = readDate(entry.startDate)!;
  const hours = start.getHours();
  return hours > 2 ? `${hours - 1}:${formatDate(start, 'mm:ss')}`.padStart(8, '0') : '00:00:00';
}
