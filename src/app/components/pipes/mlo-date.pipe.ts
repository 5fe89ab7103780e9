import { Pipe, type PipeTransform } from '@angular/core';
import { formatDate } from '../../infrastructure/utils/dates';
import { ordinalSuffix } from './ordinal.pipe';

/** A date whose pattern may hold "oo" for the suffix of the day: "doo MMMM" gives "1st January". */
@Pipe({ name: 'mloDate' })
export class MloDatePipe implements PipeTransform {
  transform(value: Date | string | null | undefined, format: string): string {
    return formatDate(value, format).replace('oo', ordinalSuffix(Number(formatDate(value, 'd'))));
  }
}
