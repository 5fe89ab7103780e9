import { formatOrdinalDate } from '../../../components/pipes/mlo-date.pipe';
import { readDate } from '../../../infrastructure/utils/dates';
import { type Html, html } from '../../../infrastructure/utils/html';
import type { DiaryEntry } from './diary-entry';

const minute = 60_000;
/** In milliseconds, from the longest on. */
const units = [
  ['day', 1440 * minute],
  ['hour', 60 * minute],
  ['minute', minute],
  ['second', 1000],
] as const;

/** How far a date is from another by calendar and clock, whatever the clocks have done in between: "1 day, 2 hours later". */
export function differenceBetween(from: Date, to: Date): string {
  const [start, end] = [clockOf(from), clockOf(to)].sort((a, b) => a - b) as [number, number];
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

/** What the clock on the wall shows, as if there were no time zones. */
function clockOf(date: Date): number {
  return date.getTime() - date.getTimezoneOffset() * minute;
}

/** The last day of a month stands for those that it lacks. */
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

/** By whole minutes: the present one is not over yet. */
export function isInPast(date: Date, now = new Date()): boolean {
  return Math.floor(date.getTime() / minute) < Math.floor(now.getTime() / minute);
}

/** What the user has to confirm before an entry moves. */
export function moveQuestion({ startDate }: DiaryEntry, newStart: Date): Html {
  const oldStart = readDate(startDate)!;
  const moment = (date: Date) => formatOrdinalDate(date, 'EEE doo MMM yyyy HH:mm');
  const warning = isInPast(newStart)
    ? html`<strong class="ion-color ion-color-danger">The new date is in the past.</strong><br /><br />`
    : html``;
  return html`<strong>From:</strong> ${moment(oldStart)}<br />
    <strong>To:</strong> ${moment(newStart)}<br />
    <strong>Difference:</strong> ${differenceBetween(oldStart, newStart)}<br /><br />
    ${warning}Are you sure you want to make this change?`;
}
