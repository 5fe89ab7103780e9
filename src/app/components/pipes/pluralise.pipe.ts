import { Pipe, type PipeTransform } from '@angular/core';

@Pipe({ name: 'pluralise' })
export class PluralisePipe implements PipeTransform {
  transform(qty: number, singularForm: string, pluralForm?: string): string {
    if (qty === 1) return singularForm;
    return pluralForm || singularForm + (singularForm.endsWith('s') ? 'es' : 's');
  }
}
