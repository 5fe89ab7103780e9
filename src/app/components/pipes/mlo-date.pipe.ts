import { Pipe, type PipeTransform } from '@angular/core';
import { formatDate } from '../../infrastructure/utils/dates';
import { ordinalSuffix } from './ordinal.pipe';

/** Formats a date. In the pattern, "oo" is the suffix of the day: "doo MMMM" gives "1st January". */
export function formatOrdinalDate(value: Date | string | null | undefined, pattern: string): string {
  return formatDate(value, pattern).replace('oo', ordinalSuffix(Number(formatDate(value, 'd'))));
}

/** `formatOrdinalDate` for templates. */
@Pipe({ name: 'mloDate' })
export class MloDatePipe implements PipeTransform {
  transform(value: Date | string | null | undefined, format: string): string {
    return formatOrdinalDate(value, format);
  }
}
