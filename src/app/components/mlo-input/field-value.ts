export type ValueType = 'text' | 'email' | 'currency' | 'number' | 'percent';

/** A duration is held as a date and time, of which only the local time of day counts. */
export type FieldType = ValueType | 'duration';

export type FieldValue = string | number | null | undefined;

/** The number that a value begins with, in pounds and pence. */
export function asMoney(value: FieldValue): string {
  return (parseFloat(String(value)) || 0).toFixed(2);
}

/**
 * A date whose local time of day is the one given, near another date. When the clocks go forward one hour of the day
 * does not exist: the day before has it.
 */
export function atTimeOfDay(near: Date, hours: number, minutes: number): Date {
  const date = new Date(near);
  date.setHours(hours, minutes);
  if (date.getHours() !== hours) {
    date.setDate(date.getDate() - 1);
    date.setHours(hours, minutes);
  }
  return date;
}
