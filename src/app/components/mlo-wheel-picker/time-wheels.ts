import type { WheelColumn, WheelOption } from './wheel-column';

const countTo = (end: number, textOf: (value: number) => string): WheelOption[] =>
  Array.from({ length: end }, (_, value) => ({ text: textOf(value), value }));

const hourOptions = countTo(24, String);
const minuteOptions = countTo(60, value => String(value).padStart(2, '0'));

export const timeOf = (date: Date) => ({ hours: date.getHours(), mins: date.getMinutes() });

/** Wheels for hours and minutes, initially at the local time of `start`. */
export function timeWheels(start: Date): WheelColumn<'hours' | 'mins'>[] {
  const { hours, mins } = timeOf(start);
  return [
    { name: 'hours', value: hours, options: hourOptions },
    { name: 'mins', value: mins, options: minuteOptions },
  ];
}
