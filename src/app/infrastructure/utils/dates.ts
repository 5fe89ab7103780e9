import { formatDate as format } from '@angular/common';

const isoDay = /^\d{4}-\d\d-\d\d$/;
const isoMoment = /^\d{4}-\d\d-\d\dT/;

/** Parses an ISO date; without a time it means local midnight. Null if it is not a date. */
export function readDate(value: Date | string | null | undefined): Date | null {
  const date =
    typeof value !== 'string'
      ? value
      : isoDay.test(value)
        ? new Date(`${value}T00:00`)
        : isoMoment.test(value)
          ? new Date(value)
          : null;
  return date && !isNaN(date.getTime()) ? date : null;
}

/** Formats in local time and English. Keeps letters that have no meaning in patterns, such as "o". No date gives "". */
export function formatDate(value: Date | string | null | undefined, pattern: string): string {
  const date = readDate(value);
  return date ? format(date, pattern, 'en-US') : '';
}

/** The local calendar day as "yyyy-MM-dd", which also sorts and compares correctly. */
export function localDay(value: Date | string | null | undefined): string {
  return formatDate(value, 'yyyy-MM-dd');
}

/** Midnight at the start of the date's day, or of a day before or after it. */
export function startOfDay(date: Date, daysLater = 0): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater);
}

/**
 * The day of a picked date, without its time: sent from another time zone, that could be the day before. Keeps the old
 * text if the same day is picked again. It may be written differently, which is not a change.
 */
export function pickedDay(old: string | null, picked: string | null): string {
  const day = localDay(picked);
  return old && day === localDay(old) ? old : day;
}

/** Days since a Monday, so that `% 7` gives the weekday. NaN without a date. */
function dayNumber(date: Date | string | null | undefined): number {
  return Date.parse(localDay(date)) / 86_400_000 + 3;
}

/** Calendar days between two dates, ignoring times and clock changes. Negative if `to` is earlier. */
export function daysBetween(from: Date | string, to: Date | string): number {
  return dayNumber(to) - dayNumber(from);
}

/** Weekdays from one date up to, but not including, another. Negative if `to` is earlier. */
export function weekdaysBetween(from: Date | string, to: Date | string): number {
  const weekdaysBefore = (day: number) => Math.floor(day / 7) * 5 + Math.min(((day % 7) + 7) % 7, 5);
  const [start, end] = [dayNumber(from), dayNumber(to)];
  return end < start
    ? weekdaysBefore(end + 1) - weekdaysBefore(start + 1)
    : weekdaysBefore(end) - weekdaysBefore(start);
}

/** Local date and time with the UTC offset: "2026-07-01T08:30:00+01:00". */
export function localMoment(date: Date): string {
  return formatDate(date, "yyyy-MM-dd'T'HH:mm:ssZZZZZ");
}

/**
 * Converts a moment to the same date and time in the UK, where the back office is. It would take midnight in Paris for
 * the day before. Texts without a time zone stay the same.
 */
export function toUkTime(value: string | null): string | null {
  const date = value?.endsWith('Z') ? readDate(value) : null;
  if (!date) return value;
  const clock = new Date(date.getTime() - date.getTimezoneOffset() * 60_000); // the local time, as if it were UTC
  const ukHour = clock.toLocaleTimeString('en-GB', { timeZone: 'Europe/London', hour: '2-digit' });
  const isSummer = Number(ukHour) !== clock.getUTCHours();
  return new Date(clock.getTime() - (isSummer ? 3_600_000 : 0)).toISOString();
}

/** How long ago something was, in words while it is recent. */
export function timeSince(sinceWhenIso: string | null | undefined, dateDisplayFormat: string): string {
  const since = readDate(sinceWhenIso);
  if (!since) return '(unknown)';
  const minutes = Math.floor((Date.now() - since.getTime()) / 60_000);
  if (minutes < 5) return 'Just now';
  if (minutes < 60) return `${minutes} minutes ago`;
  if (minutes < 120) return 'An hour ago';
  if (minutes < 360) return `${Math.floor(minutes / 60)} hours ago`;
  return formatDate(since, `${dateDisplayFormat} HH:mm`);
}
