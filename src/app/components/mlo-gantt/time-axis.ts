import { formatDate } from '@angular/common';
import { ordinalSuffix } from '../pipes/ordinal.pipe';

/* Days are counted in local time, so that days of 23 and 25 hours have the same width. */

/** A time span, in days since 1970 with fractions. */
export interface Span {
  readonly from: number;
  readonly to: number;
}

export type TimeUnit = 'day' | 'week' | 'month' | 'year';

interface Tick {
  readonly at: number;
  readonly days: number;
  readonly label: string;
  readonly isWeekend: boolean;
}

/** What a timeline shows: the current week, month or year, or all that there is. */
export type GanttRange = 'week' | 'month' | 'year' | 'all';

const dayLength = 86_400_000;

export function toDays(moment: Date): number {
  return (moment.getTime() - moment.getTimezoneOffset() * 60_000) / dayLength;
}

/** The start of the unit that contains a day, or of a later one. */
export function beginningOf(unit: TimeUnit, day: number, later = 0): number {
  const whole = Math.floor(day);
  const date = new Date(whole * dayLength);
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth()];
  switch (unit) {
    case 'day':
      return whole + later;
    case 'week':
      return whole - ((date.getUTCDay() + 6) % 7) + 7 * later;
    case 'month':
      return Date.UTC(year, month + later) / dayLength;
    case 'year':
      return Date.UTC(year + later, 0) / dayLength;
  }
}

/** The finest unit whose labels fit, for days so many pixels wide. */
export function finestUnit(dayWidth: number): TimeUnit {
  return dayWidth >= 14 ? 'day' : dayWidth >= 8 ? 'week' : 'month';
}

/** All units that overlap a span. */
export function ticksOf(unit: TimeUnit, { from, to }: Span): Tick[] {
  const ticks: Tick[] = [];
  let at = beginningOf(unit, from);
  while (at < to) {
    const next = beginningOf(unit, at, 1);
    ticks.push({ at, days: next - at, label: labelOf(unit, at), isWeekend: unit === 'day' && isWeekend(at) });
    at = next;
  }
  return ticks;
}

export function spanOf(range: GanttRange, bars: readonly Span[], now: number): Span {
  if (range !== 'all') return currentSpan(range, now);
  const from = Math.min(...bars.map(bar => bar.from));
  const to = Math.max(...bars.map(bar => bar.to));
  return isFinite(from) && isFinite(to) ? { from, to: Math.max(to, from + 1) } : currentSpan('month', now);
}

/** In pixels: 100 for each whole month, and at least 1000. */
export function widthOf(span: Span): number {
  return Math.max(1000, 100 * wholeMonthsOf(span));
}

function currentSpan(unit: TimeUnit, now: number): Span {
  return { from: beginningOf(unit, now), to: beginningOf(unit, now, 1) - 1 / dayLength };
}

function wholeMonthsOf({ from, to }: Span): number {
  const [first, last] = [beginningOf('month', from), beginningOf('month', to)];
  const months = 12 * (yearOf(last) - yearOf(first)) + monthOf(last) - monthOf(first);
  return to - last < from - first ? months - 1 : months;
}

function labelOf(unit: TimeUnit, day: number): string {
  switch (unit) {
    case 'day':
      return text(day, 'EEEEE');
    case 'week':
      return text(day, 'd') + ordinalSuffix(Number(text(day, 'd'))) + text(day, ' MMM');
    case 'month':
      return text(day, 'MMM');
    case 'year':
      return text(day, 'y');
  }
}

const text = (day: number, pattern: string) => formatDate(day * dayLength, pattern, 'en-US', 'UTC');
const yearOf = (day: number) => new Date(day * dayLength).getUTCFullYear();
const monthOf = (day: number) => new Date(day * dayLength).getUTCMonth();
/** The first day of 1970 was a Thursday. */
const isWeekend = (day: number) => (day + 3) % 7 > 4;
