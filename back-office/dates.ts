/** The date this many days from today, as "yyyy-MM-dd". Keeps the sample data current. */
export function daysFromToday(days: number): string {
  const date = new Date();
  date.setHours(12);
  date.setDate(date.getDate() + days);
  return date.toISOString().slice(0, 10);
}

/** Records store a day as midnight, without a time zone. */
export function midnight(day: string): string {
  return `${day}T00:00:00`;
}
