import { Component, computed, inject, input, output } from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardTitle, IonInput, IonItem, IonLabel } from '@ionic/angular';
import { BoundNumberDirective } from '../../../components/bound-number.directive';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { type Fact, MarloFactsComponent } from '../../../components/mlo-facts/mlo-facts.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { formatDate, pickedDay } from '../../../infrastructure/utils/dates';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import type { DeliveryLine } from '../../deliveries/delivery/delivery';
import { findDateWarning, quantityOffHireClass } from './plant-off-hire-rules';

/** Plant of one order line: what went on hire, and what comes off. */
@Component({
  selector: 'app-off-hire-line',
  imports: [
    BoundNumberDirective,
    BoundTextDirective,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardTitle,
    IonInput,
    IonItem,
    IonLabel,
    MarloDatePickerComponent,
    MarloFactsComponent,
    MarloFormFieldComponent,
    MarloIconComponent,
  ],
  templateUrl: './off-hire-line.component.html',
  host: { role: 'listitem' },
  styles: `
    ion-card-header {
      padding: 16px 16px 12px;
    }

    ion-card-content {
      padding: 0 16px 16px;
    }

    h3 {
      margin: 16px -16px 8px;
      padding: 8px 16px;
      background: var(--ion-color-light);
      color: var(--ion-color-medium);
      font-size: var(--mlo-text-small);
      font-weight: 600;
    }

    .reference {
      flex-basis: 100%;
    }

    .mlo-notice {
      margin: 16px -16px -16px;
    }
  `,
})
export class OffHireLineComponent {
  private readonly settings = inject(MarloAppService).appSettings;

  readonly line = input.required<DeliveryLine>();
  readonly isReadOnly = input.required<boolean>();
  readonly changed = output<Partial<DeliveryLine>>();

  protected readonly quantityClass = computed(() => quantityOffHireClass(this.line()));
  protected readonly dateWarning = computed(() => findDateWarning(this.line())?.toString());

  protected readonly facts = computed<readonly Fact[]>(() => {
    const line = this.line();
    return [
      ['Line No.', line.poLineId],
      ['Contract', line.contractNumber],
      ['Units', line.units],
      ['Units', line.quantityOrdered],
      ['Hired', line.quantityDeliveredPreviously],
      ['This', line.quantityDeliveredThis ?? ''],
    ];
  });
  protected readonly onHire = computed<readonly Fact[]>(() => {
    const { itemHireStartDate, itemHireStartReference, itemHireStartQuantity } = this.line();
    return [
      ['Date', this.dateText(itemHireStartDate)],
      ['Reference', itemHireStartReference || '(no reference)'],
      ['Qty On Hiring', itemHireStartQuantity],
    ];
  });
  protected readonly offHire = computed<readonly Fact[]>(() => {
    const { itemHireEndDate, itemHireEndReference, itemHireEndQuantity } = this.line();
    return [
      ['Date', this.dateText(itemHireEndDate)],
      ['Reference', itemHireEndReference],
      ['Qty Off Hiring', itemHireEndQuantity ?? ''],
    ];
  });

  protected endHire(picked: string | null): void {
    this.changed.emit({ itemHireEndDate: pickedDay(this.line().itemHireEndDate, picked) || null });
  }

  private dateText(date: string | null): string {
    return formatDate(date, this.settings().dateDisplayFormat);
  }
}
