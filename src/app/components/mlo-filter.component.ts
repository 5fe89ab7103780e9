import { Component, input, model } from '@angular/core';
import type { PickListItem, PickListValue } from '../services/reference/pick-list-item';
import { MarloIconComponent } from './mlo-icon/mlo-icon.component';
import { MarloSelectComponent } from './mlo-select/mlo-select.component';

/** Filters a list. Place it in a toolbar of the page's header. */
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
      color: var(--ion-color-medium);
    }

    mlo-icon,
    strong {
      flex: none;
    }
  `,
  host: { class: 'mlo-tools' },
})
export class MarloFilterComponent<T extends PickListValue> {
  /** The heading of the choices. */
  readonly title = input('Filter');
  readonly options = input.required<readonly PickListItem[]>();
  readonly value = model.required<T>();
}
