import { Component, computed, input, output, signal } from '@angular/core';
import { IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel } from '@ionic/angular';
import { type Fact, MarloFactsComponent } from '../../../components/mlo-facts/mlo-facts.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import type { Contract } from '../../../services/reference/contract';

/** A contract or quotation in the list. */
@Component({
  selector: 'app-contract-row',
  imports: [IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel, MarloFactsComponent, MarloIconComponent],
  template: `
    <ion-item-sliding #row (pointerdown)="isTouched.set(true)" (focusin)="isTouched.set(true)">
      <ion-item button [detail]="false" [class.active]="isActive()" (click)="opened.emit()">
        <ion-label><mlo-facts titled [values]="facts()" /></ion-label>
      </ion-item>
      <ion-item-options side="end">
        @if (hasTasks() && isTouched()) {
          <ion-item-option color="primary" (click)="openTasks(row)">
            <mlo-icon slot="top" [name]="['fas', 'tasks']" />
            Tasks
          </ion-item-option>
        }
      </ion-item-options>
    </ion-item-sliding>
  `,
  styles: `
    :host {
      display: block;
    }

    .active {
      --background: var(--mlo-active-light);
      --color: var(--ion-color-primary);
    }
  `,
})
export class ContractRowComponent {
  readonly contract = input.required<Contract>();
  /** The one that was opened last. */
  readonly isActive = input.required<boolean>();
  /** Whether the user may work on tasks. */
  readonly hasTasks = input.required<boolean>();
  readonly opened = output();

  /** The swipe options are only rendered once the row is touched or focused, since few rows are ever swiped. */
  protected readonly isTouched = signal(false);

  protected readonly facts = computed((): Fact[] => {
    const { displayText, accountReference, siteReference } = this.contract();
    return [
      ['Contract', displayText || '(none)'],
      ['Account', accountReference || '(none)'],
      ['Site Ref', siteReference || '(none)'],
    ];
  });

  protected async openTasks(row: IonItemSliding): Promise<void> {
    await row.close();
    this.opened.emit();
  }
}
