import { Pipe, type PipeTransform } from '@angular/core';

const suffixes = ['th', 'st', 'nd', 'rd'];

export function ordinalSuffix(n: number): string {
  const rest = n % 100;
  return suffixes[rest > 10 && rest < 20 ? 0 : rest % 10] ?? 'th';
}

/** The suffix of an ordinal number: "rd" for 23, or "23rd" when the number is kept. */
@Pipe({ name: 'ordinal' })
export class OrdinalPipe implements PipeTransform {
  transform(n: number | string, keepNumber = false): string {
    const number = typeof n === 'string' ? parseInt(n, 10) : n;
    return (keepNumber ? number : '') + ordinalSuffix(number);
  }
}
