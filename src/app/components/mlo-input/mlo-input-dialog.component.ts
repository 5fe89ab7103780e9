import { booleanAttribute, Component, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { type InputCustomEvent, IonInput, IonTextarea, type TextareaCustomEvent } from '@ionic/angular';
import { stringIsNullOrEmpty } from '../../infrastructure/utils/text';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloDialogButtonsComponent } from '../mlo-dialog-buttons/mlo-dialog-buttons.component';
import { confirmBeforeValueIsLost, injectCloseModal } from '../close-modal';
import { asMoney, type FieldValue, type ValueType } from './field-value';

/** The dialog's result: the new value, or null if the user has cleared it. "Cancel" returns nothing. */
export interface EditedValue {
  newVal?: string | number | null;
}

/** Gives the user time to see the tapped button. */
const closingDelay = 120;
const focusDelay = 200;

/**
 * Edits one value. Number fields start empty, with the old value as placeholder. Text fields start with the old text.
 */
@Component({
  selector: 'mlo-input-dialog',
  imports: [IonInput, IonTextarea, MarloDialogButtonsComponent],
  templateUrl: './mlo-input-dialog.component.html',
  styleUrl: './mlo-input-dialog.component.css',
})
export class MarloInputDialogComponent {
  private readonly toasts = inject(MarloToastsService);
  private readonly close = injectCloseModal();

  readonly title = input('');
  readonly value = input<FieldValue>();
  readonly type = input<ValueType>('currency');
  readonly symbol = input('');
  readonly placeholder = input('Enter...');
  readonly min = input<number>();
  readonly clear = input(false, { transform: booleanAttribute });
  /** Enter starts a new line instead of confirming. */
  readonly ignoreEnterKey = input(false);

  private readonly textBox = viewChild(IonTextarea);
  private readonly lineBox = viewChild(IonInput);

  protected readonly isNumeric = computed(() => this.type() !== 'text' && this.type() !== 'email');
  /** The decimal keyboard has the largest keys, but no minus on iPhones. */
  protected readonly inputMode = computed(() => {
    const mayBeNegative = this.type() === 'number' && !(this.min()! >= 0);
    return mayBeNegative ? undefined : 'decimal';
  });
  protected readonly hint = computed(() =>
    stringIsNullOrEmpty(this.value()) ? this.placeholder() : String(this.value()),
  );
  protected readonly typed = linkedSignal<FieldValue>(() => (this.isNumeric() ? null : this.value()));
  protected readonly confirmDisabled = computed(() => stringIsNullOrEmpty(this.typed()));

  constructor() {
    confirmBeforeValueIsLost(() => !this.confirmDisabled() && this.typed() !== this.value());
  }

  protected ionViewDidEnter(): void {
    setTimeout(() => void (this.textBox() ?? this.lineBox())?.setFocus(), focusDelay);
  }

  protected read({ detail }: InputCustomEvent | TextareaCustomEvent): void {
    // Number fields don't reveal text that is not a number, such as "1-2". After a tap on the icon that clears the
    // field, the target is that icon, which has no validity.
    const isUnreadable = (detail.event?.target as Partial<HTMLInputElement> | null)?.validity?.badInput;
    this.typed.set(isUnreadable ? NaN : detail.value);
  }

  protected checkForEnter(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || this.ignoreEnterKey()) return;
    event.preventDefault();
    this.confirm();
  }

  protected confirm(): void {
    const typed = this.typed();
    if (!this.isNumeric()) {
      this.closeSoon({ newVal: typed ?? undefined });
      return;
    }
    if (stringIsNullOrEmpty(typed)) return;
    const number = parseFloat(String(typed));
    if (isNaN(number)) this.toasts.error("Something's Not Right", 'Please enter a numeric value');
    else this.closeSoon({ newVal: this.type() === 'currency' ? asMoney(number) : number });
  }

  protected clearValue(): void {
    this.close({ newVal: null } satisfies EditedValue);
  }

  protected dismiss(): void {
    this.closeSoon();
  }

  private closeSoon(result?: EditedValue): void {
    setTimeout(() => this.close(result), closingDelay);
  }
}
