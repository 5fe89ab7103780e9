import { booleanAttribute, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { formatDate, readDate } from '../../infrastructure/utils/dates';
import { MarloDialogButtonsComponent } from '../mlo-dialog-buttons/mlo-dialog-buttons.component';
import { MarloIconComponent } from '../mlo-icon/mlo-icon.component';
import { MarloWheelPickerService } from '../mlo-wheel-picker/mlo-wheel-picker.service';
import { timeOf, timeWheels } from '../mlo-wheel-picker/time-wheels';
import { confirmBeforeModalCloses, injectCloseModal } from '../close-modal';
import { type DateCell, isSameDay, monthGrid } from './month-grid';

/** The dialog's result: an ISO date, or null if the user has cleared it. "Cancel" returns nothing. */
export interface PickedDate {
  id: string | null | undefined;
}

/** A calendar to pick a date from, and a time if `showTime` is set. */
@Component({
  selector: 'mlo-date-picker-dialog',
  imports: [MarloDialogButtonsComponent, MarloIconComponent],
  templateUrl: './mlo-date-picker-dialog.component.html',
  styleUrl: './mlo-date-picker-dialog.component.css',
})
export class MarloDatePickerDialogComponent {
  private readonly wheels = inject(MarloWheelPickerService);
  protected readonly close = injectCloseModal();

  readonly value = input<string | null>();
  readonly clear = input(false, { transform: booleanAttribute });
  readonly showTime = input(false, { transform: booleanAttribute });

  protected readonly months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
  protected readonly weekdays = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN'];

  /** The original string until the user picks something. */
  protected readonly picked = linkedSignal(() => this.value());
  protected readonly isPicked = computed(() => this.picked() != null);
  protected readonly time = computed(() => formatDate(this.picked(), 'HH:mm'));

  protected readonly mode = signal<'date' | 'month'>('date');
  /** Any day of the month that is shown. */
  private readonly calendarDate = linkedSignal(() => readDate(this.value()) ?? new Date());
  protected readonly rows = computed(() => monthGrid(this.calendarDate()));
  protected readonly gridTitle = computed(() =>
    formatDate(this.calendarDate(), this.mode() === 'date' ? 'MMMM yyyy' : 'yyyy'),
  );

  constructor() {
    confirmBeforeModalCloses(() => Promise.resolve(true));
  }

  /** Shows the next or previous month, or year in the month chooser. */
  protected turn(by: -1 | 1): void {
    const [years, months] = this.mode() === 'date' ? [0, by] : [by, 0];
    this.calendarDate.update(date => new Date(date.getFullYear() + years, date.getMonth() + months));
  }

  protected selectMonth(month: number): void {
    this.calendarDate.update(date => new Date(date.getFullYear(), month));
    this.mode.set('date');
  }

  protected isCurrentMonth(month: number): boolean {
    const shown = this.calendarDate();
    const current = this.isPicked() ? readDate(this.picked()) : new Date();
    return shown.getMonth() === month && shown.getFullYear() === current?.getFullYear();
  }

  protected isSelected({ date }: DateCell): boolean {
    const picked = readDate(this.picked());
    return !!date && !!picked && isSameDay(date, picked);
  }

  /** A day keeps the time already chosen. */
  protected select({ date }: DateCell): void {
    if (!date) return;
    const { hours, mins } = timeOf(readDate(this.picked()) ?? date);
    this.pick(new Date(date.getFullYear(), date.getMonth(), date.getDate(), hours, mins));
  }

  protected selectToday(): void {
    this.pick(new Date());
    this.confirm();
  }

  protected async launchTimePicker(): Promise<void> {
    const date = readDate(this.picked()) ?? new Date();
    const now = { text: 'Current Time', values: () => timeOf(new Date()) };
    const chosen = await this.wheels.choose(timeWheels(date), now);
    if (chosen) this.pick(new Date(date.setHours(chosen.hours, chosen.mins)));
  }

  protected confirm(): void {
    this.close({ id: this.picked() } satisfies PickedDate);
  }

  private pick(date: Date): void {
    this.picked.set(date.toISOString());
  }
}
