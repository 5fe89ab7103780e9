import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { formatDate, readDate } from '../../infrastructure/utils/dates';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { Keyboard } from '../../platform/keyboard';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloIconComponent } from '../mlo-icon/mlo-icon.component';
import { injectSmallDialog } from '../small-dialog';
import { MarloDatePickerDialogComponent, type PickedDate } from './mlo-date-picker-dialog.component';

/** The time that the keyboard takes to close. The calendar can then use the whole screen. */
const keyboardDelay = 300;

/** Shows a date, and opens a calendar when tapped. The outputs emit user input only, not values set by code. */
@Component({
  selector: 'mlo-date-picker',
  imports: [MarloIconComponent],
  template: `
    <span class="mlo-label" aria-hidden="true">{{ label() }}</span>
    <button
      type="button"
      class="mlo-field"
      aria-haspopup="dialog"
      [class.timed]="showTime()"
      [attr.aria-label]="accessibleName()"
      [attr.aria-disabled]="disabled()"
      (click)="present()"
    >
      <span class="text" [class.muted]="disabled() || !date()">{{ shown() }}</span>
      <mlo-icon class="muted" name="calendar" />
    </button>
  `,
  styleUrls: ['../field.css', './mlo-date-picker.component.css'],
})
export class MarloDatePickerComponent {
  private readonly showDialog = injectSmallDialog();
  private readonly keyboard = inject(Keyboard);
  private readonly settings = inject(MarloAppService).appSettings;

  /** The caption above the field. */
  readonly label = input('');
  /** Names the field for screen readers if it has no label, or only a short one. */
  readonly title = input('');
  /** An ISO text. */
  readonly value = input<string | null>();
  readonly placeholder = input('');
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly showTime = input(false, { transform: booleanAttribute });
  /** The calendar offers to clear the date. */
  readonly clear = input(false, { transform: booleanAttribute });

  /** The picked moment as an ISO text in UTC, also when it is the same as before; null when the user cleared it. */
  readonly valueChange = output<string | null>();
  /** Emits after `valueChange`, when the bound value has been updated. */
  readonly mloChange = output<string | null>();

  protected readonly date = computed(() => readDate(this.value()));
  protected readonly shown = computed(() => {
    const pattern = this.settings().dateDisplayFormat + (this.showTime() ? ' HH:mm' : '');
    return formatDate(this.date(), pattern) || this.placeholder() || 'Choose... ';
  });
  protected readonly accessibleName = computed(() => `${this.title() || this.label()}: ${this.shown()}`);

  private readonly once = skipWhileBusy();

  protected async present(): Promise<void> {
    if (this.disabled()) return;
    await this.once(async () => {
      if (this.keyboard.isUp()) {
        this.keyboard.hide();
        await new Promise(resolve => setTimeout(resolve, keyboardDelay));
      }
      await this.doPresent();
    });
  }

  private async doPresent(): Promise<void> {
    const props = { value: this.value(), clear: this.clear(), showTime: this.showTime() };
    const picked = await this.showDialog<PickedDate>(MarloDatePickerDialogComponent, props);
    if (picked?.id === null) this.report(null);
    else if (picked?.id) this.report(readDate(picked.id)?.toISOString() ?? null);
  }

  private report(value: string | null): void {
    this.valueChange.emit(value);
    this.mloChange.emit(value);
  }
}
