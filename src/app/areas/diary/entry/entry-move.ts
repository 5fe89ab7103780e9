import { formatOrdinalDate } from '../../../components/pipes/mlo-date.pipe';
import { localDay, readDate } from '../../../infrastructure/utils/dates';
import { type Html, html } from '../../../infrastructure/utils/html';
import type { DiaryEntry } from './diary-entry';

const minute = 60_000;
/** In milliseconds, longest first. */
const units = [
  ['day', 1440 * minute],
  ['hour', 60 * minute],
  ['minute', minute],
  ['second', 1000],
] as const;

/** The difference in local time, such as "1 day, 2 hours later". Ignores daylight saving changes in between. */
export function differenceBetween(from: Date, to: Date): string {
  const [start, end] = [wallClockTime(from), wallClockTime(to)].sort((a, b) => a - b) as [number, number];
  let months = 12 * (new Date(end).getUTCFullYear() - new Date(start).getUTCFullYear() + 1);
  while (monthsAfter(start, months) > end) months--;

  const parts = [inWords(Math.floor(months / 12), 'year'), inWords(months % 12, 'month')];
  let rest = end - monthsAfter(start, months);
  for (const [unit, length] of units) {
    parts.push(inWords(Math.floor(rest / length), unit));
    rest %= length;
  }
  return `${parts.filter(Boolean).join(', ')} ${to < from ? 'earlier' : 'later'}`;
}

/** The local date and time as if it were UTC, which has no daylight saving. */
function wallClockTime(date: Date): number {
  return date.getTime() - date.getTimezoneOffset() * minute;
}

/** Falls back to the last day of a shorter month: one month after 31 January is 28 or 29 February. */
function monthsAfter(start: number, months: number): number {
  const date = new Date(start);
  const day = date.getUTCDate();
  date.setUTCMonth(date.getUTCMonth() + months, 1);
  const lastDay = new Date(Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1, 0)).getUTCDate();
  return date.setUTCDate(Math.min(day, lastDay));
}

function inWords(count: number, unit: string): string {
  return count ? `${count} ${unit}${count === 1 ? '' : 's'}` : '';
}

/** Compares whole minutes: the current one is not past. */
export function isInPast(date: Date, now = new Date()): boolean {
  return Math.floor(date.getTime() / minute) < Math.floor(now.getTime() / minute);
}

/** The question that the user must confirm before an entry is moved. */
export function moveQuestion({ startDate, allDay }: DiaryEntry, newStart: Date): Html {
  const isPast = allDay ? localDay(newStart) < localDay(new Date()) : isInPast(newStart);
  const oldStart = readDate(startDate)!;
  const moment = (date: Date) => formatOrdinalDate(date, 'EEE doo MMM yyyy HH:mm');
  const warning = isPast
    ? html`<strong class="ion-color ion-color-danger">The new date is in the past.</strong><br /><br />`
    : html``;
  return html`<strong>From:</strong> ${moment(oldStart)}<br />
    <strong>To:</strong> ${moment(newStart)}<br />
    <strong>Difference:</strong> ${differenceBetween(oldStart, newStart)}<br /><br />
    ${warning}Are you sure you want to make this change?`;
}
