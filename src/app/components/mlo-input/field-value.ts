import { penniesAsText } from '../../infrastructure/utils/money';

export type ValueType = 'text' | 'email' | 'currency' | 'number' | 'percent';

/** A duration is stored as a date and time. Only the local time of day counts. */
export type FieldType = ValueType | 'duration';

export type FieldValue = string | number | null | undefined;

/** Formats the number at the start of a value with two decimals. */
export function asMoney(value: FieldValue): string {
  return penniesAsText(parseFloat(String(value)) || 0);
}

/** Sets the local time of a date. If the clocks go forward and that hour doesn't exist, uses the day before. */
export function atTimeOfDay(near: Date, hours: number, minutes: number): Date {
  const date = new Date(near);
  date.setHours(hours, minutes);
  if (date.getHours() !== hours) {
    date.setDate(date.getDate() - 1);
    date.setHours(hours, minutes);
  }
  return date;
}
