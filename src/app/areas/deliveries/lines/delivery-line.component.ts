import { Component, computed, inject, input, output } from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardSubtitle, IonCardTitle, IonInput } from '@ionic/angular';
import { BoundNumberDirective } from '../../../components/bound-number.directive';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloFactsComponent } from '../../../components/mlo-facts/mlo-facts.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloInputComponent } from '../../../components/mlo-input/mlo-input.component';
import { MarloLineTypeChipComponent } from '../../../components/mlo-line-type-chip/mlo-line-type-chip.component';
import { withChanges } from '../../../infrastructure/utils/changes';
import { formatDate, pickedDay } from '../../../infrastructure/utils/dates';
import { html } from '../../../infrastructure/utils/html';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import type { DeliveryLine } from '../delivery/delivery';
import { quantityThisClass } from '../delivery/delivery-rules';

/** A line of a delivery: the quantity received or, for plant hire, its start. */
@Component({
  selector: 'app-delivery-line',
  imports: [
    BoundNumberDirective,
    BoundTextDirective,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardSubtitle,
    IonCardTitle,
    IonInput,
    MarloDatePickerComponent,
    MarloFactsComponent,
    MarloFormFieldComponent,
    MarloInputComponent,
    MarloLineTypeChipComponent,
  ],
  templateUrl: './delivery-line.component.html',
  styleUrl: './delivery-line.component.css',
  host: { role: 'listitem' },
})
export class DeliveryLineComponent {
  private readonly alerts = inject(MarloAlertService);
  private readonly settings = inject(MarloAppService).appSettings;

  readonly line = input.required<DeliveryLine>();
  readonly isSent = input.required<boolean>();
  readonly isLocked = input.required<boolean>();
  /** Emits a function that applies the change to the latest state of the line. */
  readonly changed = output<(line: DeliveryLine) => DeliveryLine>();

  protected readonly quantityClass = computed(() => quantityThisClass(this.line()));
  protected readonly startDate = computed(() =>
    formatDate(this.line().itemHireStartDate, this.settings().dateDisplayFormat),
  );

  protected edit(changes: Partial<DeliveryLine>): void {
    this.changed.emit(line => withChanges(line, changes));
  }

  protected startHire(picked: string | null): void {
    this.edit({ itemHireStartDate: pickedDay(this.line().itemHireStartDate, picked) || null });
  }

  protected showLineInfo(): Promise<void> {
    const { description, units } = this.line();
    return this.alerts.tell(
      'Line Info',
      html`<p><strong>Description: </strong>${description}</p>
        <p><strong>Units: </strong>${units}</p>`,
    );
  }
}
