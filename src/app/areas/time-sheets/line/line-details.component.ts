import { Component, computed, inject, input, model, viewChild } from '@angular/core';
import { IonButton, IonInput, IonSkeletonText } from '@ionic/angular';
import { BoundNumberDirective } from '../../../components/bound-number.directive';
import { MarloAnimationService } from '../../../components/marlo-animation.service';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { pickedDay } from '../../../infrastructure/utils/dates';
import { html } from '../../../infrastructure/utils/html';
import { penniesAsText } from '../../../infrastructure/utils/money';
import { skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { PickListItem } from '../../../services/reference/pick-list-item';
import { canAmendRate, lacksPayCode, showPayCodes } from '../sheet/pay-rules';
import { PaymentType, type TimeSheet, type TimeSheetLine } from '../sheet/time-sheet';
import { withFields, withItem, withPayCode, withPayType } from '../sheet/time-sheet-line-changes';
import { type BudgetGuard, getCostClass, getQtyClass, qtyValid } from '../sheet/time-sheet-line-checks';
import type { LineFacts } from '../sheet/time-sheet-line-rules';
import { LineChoices } from './line-choices';
import { MarloTimeCalculatorComponent, type WorkedHours } from './mlo-time-calculator.component';
import { hoursOn } from './work-period';

/** The `id`s of fields that the app fills in when the cost item changes. */
const fieldsOfItem = ['unit-of-measure', 'pay-rate'];

/** The fields of a time sheet line. Each change also updates the values that depend on it. */
@Component({
  selector: 'app-time-sheet-line-details',
  imports: [
    BoundNumberDirective,
    IonButton,
    IonInput,
    IonSkeletonText,
    MarloDatePickerComponent,
    MarloFormFieldComponent,
    MarloIconComponent,
    MarloSelectComponent,
  ],
  templateUrl: './line-details.component.html',
  styleUrls: ['../../../components/line-fields.css', './line-details.component.css'],
  host: { class: 'mlo-form' },
})
export class TimeSheetLineDetailsComponent {
  private readonly animations = inject(MarloAnimationService);
  private readonly modals = inject(MarloModalService);
  private readonly once = skipWhileBusy();
  protected readonly choices = inject(LineChoices);

  private readonly hours = viewChild.required<IonInput>('hours');

  readonly timeSheet = input.required<TimeSheet>();
  readonly line = model.required<TimeSheetLine>();
  readonly facts = input.required<LineFacts>();
  readonly guard = input.required<BudgetGuard>();

  protected readonly payTypes = [
    new PickListItem(PaymentType.payment, 'Payment'),
    new PickListItem(PaymentType.deduction, 'Deduction'),
  ];
  protected readonly employeePrompt = html`Choosing a different Employee will reset the following items: <br />- Pay Code
    <br />- Rate`;
  protected readonly contractPrompt = html`Choosing a different Contract will reset: <br />- Variation <br />- Item
    Reference <br />- Site Reference`;
  protected readonly variationPrompt = html`Choosing a different Variation will reset the following items: <br />- Item
    Reference <br />- Unit of Measure`;

  protected readonly showPayCodes = computed(() => showPayCodes(this.facts()));
  protected readonly lacksPayCode = computed(() => lacksPayCode(this.line(), this.facts()));
  protected readonly canAmendRate = computed(() => canAmendRate(this.line(), this.facts()));
  protected readonly qtyValid = qtyValid;
  protected readonly qtyClass = computed(() => getQtyClass(this.line(), this.facts(), this.guard()));
  protected readonly costClass = computed(() => getCostClass(this.line(), this.facts(), this.guard()));
  protected readonly lineTotal = computed(() => {
    const { total } = this.line();
    return total ? `£${penniesAsText(total)}` : '(none)';
  });

  async focusHours(): Promise<void> {
    const input = await this.hours().getInputElement(); // Ionic's `setFocus` does nothing until this exists
    input.focus();
  }

  protected edit(fields: Partial<TimeSheetLine>): void {
    this.line.update(line => withFields(line, fields, this.facts()));
  }

  protected dateChanged(picked: string | null): void {
    const date = pickedDay(this.line().date, picked);
    this.edit({ date, hours: hoursOn(date, this.line()) });
  }

  protected payTypeChanged(paymentType: PaymentType): void {
    this.line.update(line => withPayType(line, paymentType, this.facts()));
  }

  protected payCodeChanged(payCode: number): void {
    this.line.update(line => withPayCode(line, payCode, this.facts()));
  }

  protected itemRefChanged(itemReference: string): void {
    this.line.update(line => withItem(line, itemReference, this.facts()));
    this.animations.flashFields(fieldsOfItem);
  }

  protected async contractChanged(contractId: string): Promise<void> {
    await this.choices.contractChanged(contractId);
    this.animations.flashFields(['variation-number', 'site-reference', ...fieldsOfItem]);
  }

  protected async variationChanged(variationNumber: number): Promise<void> {
    await this.choices.variationChanged(variationNumber);
    this.animations.flashFields(fieldsOfItem);
  }

  protected launchCalculator(): Promise<void> {
    return this.once(() => this.calculateHours());
  }

  private async calculateHours(): Promise<void> {
    const { startTime: start, endTime: end, date } = this.line();
    const modal = await this.modals.create(
      {
        component: MarloTimeCalculatorComponent,
        componentProps: { start, end, date },
        canDismiss: true,
      },
      'popover',
    );
    await modal.present();
    const { data } = await modal.onWillDismiss<WorkedHours>();
    if (data) this.edit({ hours: data.diff, startTime: data.start, endTime: data.end });
  }
}
