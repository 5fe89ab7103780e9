import { Component, input, model } from '@angular/core';
import type { PickListItem, PickListValue } from '../services/reference/pick-list-item';
import { MarloIconComponent } from './mlo-icon/mlo-icon.component';
import { MarloSelectComponent } from './mlo-select/mlo-select.component';

/** Narrows a list to what is chosen; stands in a toolbar of the page's header. */
@Component({
  selector: 'mlo-filter',
  imports: [MarloIconComponent, MarloSelectComponent],
  template: `
    <mlo-icon name="funnel" />
    <strong>Filter:</strong>
    <mlo-select [title]="title()" [options]="options()" [value]="value()" (valueChange)="value.set($event)" />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: auto auto minmax(0, 400px);
      align-items: center;
      justify-content: start;
      gap: 8px;
      box-sizing: border-box;
      max-width: 720px;
      margin-inline: auto;
      padding: 4px 16px;
      color: var(--ion-color-medium);
    }
  `,
})
export class MarloFilterComponent<T extends PickListValue> {
  /** The heading of the choices. */
  readonly title = input('Filter');
  readonly options = input.required<readonly PickListItem[]>();
  readonly value = model.required<T>();
}
