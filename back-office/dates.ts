/** The date this many days from today, as "yyyy-MM-dd". Keeps the sample data current. */
export function daysFromToday(days: number): string {
  const date = new Date();
  date.setHours(12);
  date.setDate(date.getDate() + days);
  return date.toISOString().slice(0, 10);
}
