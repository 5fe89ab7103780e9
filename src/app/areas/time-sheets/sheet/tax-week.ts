import { daysBetween, readDate } from '../../../infrastructure/utils/dates';

/** The calendar year in which a date's tax year began. Tax years begin on 6 April. */
function getTaxYearForDate(date: Date): number {
  const year = date.getFullYear();
  return date < new Date(year, 3, 6) ? year - 1 : year;
}

/** The tax week of a date, from 1 to 53, counted from 6 April; 0 without a date. */
export function calculateWeekNumber(date: string): number {
  const day = readDate(date);
  if (!day) return 0;
  const firstDay = new Date(getTaxYearForDate(day), 3, 6);
  return Math.floor(daysBetween(firstDay, day) / 7) + 1;
}

/** The reference that the app suggests: "24/25-07" is week 7 of the tax year that began in 2024. */
export function generateDescription(date: string): string {
  const firstYear = getTaxYearForDate(readDate(date)!) % 100;
  return `${firstYear}/${firstYear + 1}-${String(calculateWeekNumber(date)).padStart(2, '0')}`;
}
