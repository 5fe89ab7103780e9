import { booleanAttribute, Component, input, model, ViewEncapsulation } from '@angular/core';
import { IonSearchbar } from '@ionic/angular';

/** A search field that emits when the user stops typing. For `mlo-tools` bars and the bottom of dialogs. */
@Component({
  selector: 'mlo-search',
  imports: [IonSearchbar],
  template: `
    <ion-searchbar
      mode="md"
      enterkeyhint="search"
      [debounce]="500"
      [disabled]="disabled()"
      [value]="value()"
      (ionInput)="value.set($event.detail.value ?? '')"
    />
  `,
  styles: `
    mlo-search {
      display: block;
    }

    /* Leaves a filter next to it the width that it needs. */
    .mlo-tools > mlo-search {
      min-width: 7rem;
    }

    .mlo-tools > mlo-search + * {
      flex: 0 1 auto;
    }

    .mlo-tools > mlo-search + mlo-select {
      width: 8.5rem;
    }

    /* Looks like the app's other fields. */
    :root mlo-search ion-searchbar {
      --background: var(--mlo-field);
      --border-radius: var(--mlo-radius);
      --box-shadow: none;
      --icon-color: var(--ion-color-medium);
      padding: 0;
    }

    :root mlo-search .searchbar-input {
      height: 48px;
      padding: 0 36px 0 40px;
      border: 1px solid var(--mlo-outline);
      font-size: var(--mlo-text);
    }

    :root mlo-search .searchbar-input:focus {
      outline: 2px solid var(--ion-color-primary);
      outline-offset: -1px;
    }

    :root mlo-search .searchbar-search-icon {
      top: 14px;
      left: 12px;
      width: 20px;
      height: 20px;
    }

    :root mlo-search .searchbar-clear-button {
      right: 0;
      width: var(--mlo-tap);
    }
  `,
  encapsulation: ViewEncapsulation.None, // also styles the elements inside Ionic's search bar
})
export class MarloSearchComponent {
  readonly value = model('');
  readonly disabled = input(false, { transform: booleanAttribute });
}
