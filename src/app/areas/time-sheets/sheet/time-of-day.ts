export const minutesOfDay = 24 * 60;

/** Converts a text such as "8:15" to minutes since midnight; null for any other text. "24:30" is on the next day. */
export function minutesOf(time: string): number | null {
  const [, hours, minutes] = /^(\d{1,2}):(\d\d)$/.exec(time) ?? [];
  return hours ? Number(hours) * 60 + Number(minutes) : null;
}

/** What the clock shows so many minutes after midnight, as "HH:mm". */
export function timeOfDay(minutes: number): string {
  const shown = ((minutes % minutesOfDay) + minutesOfDay) % minutesOfDay;
  return [Math.floor(shown / 60), shown % 60].map(part => String(part).padStart(2, '0')).join(':');
}
