import { booleanAttribute, Component, computed, inject, input, numberAttribute, output } from '@angular/core';
import { formatDate, readDate } from '../../infrastructure/utils/dates';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { priceAsText, readFigure } from '../../infrastructure/utils/money';
import { MarloWheelPickerService } from '../mlo-wheel-picker/mlo-wheel-picker.service';
import { timeWheels } from '../mlo-wheel-picker/time-wheels';
import { injectSmallDialog } from '../small-dialog';
import { asMoney, atTimeOfDay, type FieldType, type FieldValue } from './field-value';
import { type EditedValue, MarloInputDialogComponent } from './mlo-input-dialog.component';

/** Shows a value, and opens an editor when tapped. The outputs emit user input only, not values set by code. */
@Component({
  selector: 'mlo-input',
  templateUrl: './mlo-input.component.html',
  styleUrls: ['../field.css', './mlo-input.component.css'],
})
export class MarloInputComponent<T extends FieldValue> {
  private readonly showDialog = injectSmallDialog();
  private readonly wheels = inject(MarloWheelPickerService);

  /** The caption above the field. */
  readonly label = input('');
  /** The heading of the editor, if it differs from the label. */
  readonly title = input('');
  readonly type = input<FieldType>('text');
  readonly value = input<T>();
  readonly placeholder = input('Enter...');
  /** The smallest valid number. If it is not negative, the editor uses the keyboard with the largest keys. */
  readonly min = input(undefined, { transform: numberAttribute });
  readonly color = input<string>();
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });
  readonly noLines = input(false, { transform: booleanAttribute });
  /** The editor offers to clear the value. */
  readonly clear = input(false, { transform: booleanAttribute });

  /** Emits money as a number, or as text with two decimals if the bound value is text. */
  readonly valueChange = output<T>();
  /** Emits after `valueChange`, when the bound value has been updated. Not for durations. */
  readonly mloChange = output<T>();

  private readonly duration = computed(() => readDate(String(this.value() ?? '')));
  protected readonly displayedValue = computed(() => {
    const value = this.value();
    if (this.type() === 'currency') return priceAsText(readFigure(value) || 0);
    return this.type() === 'duration' ? formatDate(this.duration(), 'HH:mm') : String(value ?? '');
  });
  private readonly heading = computed(() => this.title() || this.label());
  protected readonly accessibleName = computed(
    () => `${this.heading()}: ${this.displayedValue() || this.placeholder()}`,
  );
  protected readonly textColor = computed(() =>
    this.color() && !this.disabled() ? `var(--ion-color-${this.color()})` : null,
  );

  private readonly once = skipWhileBusy();

  protected async present(): Promise<void> {
    if (this.disabled() || this.readonly()) return;
    await this.once(() => (this.type() === 'duration' ? this.presentTime() : this.presentEditor()));
  }

  private async presentEditor(): Promise<void> {
    const type = this.type();
    const props = {
      type,
      symbol: type === 'percent' ? '%' : '£',
      value: type === 'currency' ? this.displayedValue() : this.value(),
      title: this.heading(),
      min: this.min(),
      placeholder: this.placeholder() || 'Enter...',
      clear: this.clear(),
    };
    const edited = await this.showDialog<EditedValue>(MarloInputDialogComponent, props);
    if (edited?.newVal !== undefined) this.change(edited.newVal);
  }

  private change(newVal: string | number | null): void {
    const shown = this.displayedValue();
    const isShown = typeof newVal === 'number' ? shown !== '' && Number(shown) === newVal : shown === newVal;
    if (isShown) return;
    let value: FieldValue = newVal;
    if (this.type() === 'currency') {
      value = typeof this.value() === 'string' ? asMoney(newVal) : Number(asMoney(newVal));
    }
    this.valueChange.emit(value as T);
    this.mloChange.emit(value as T);
  }

  private async presentTime(): Promise<void> {
    console.log('PRESENT DURATION LAUNCH');
    const start = this.duration() ?? new Date();
    const chosen = await this.wheels.choose(timeWheels(start));
    if (chosen) this.valueChange.emit(atTimeOfDay(start, chosen.hours, chosen.mins).toISOString() as T);
  }
}
