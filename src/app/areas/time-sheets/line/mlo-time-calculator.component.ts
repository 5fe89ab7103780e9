import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton, IonItem, IonLabel } from '@ionic/angular';
import { MarloWheelPickerService } from '../../../components/mlo-wheel-picker/mlo-wheel-picker.service';
import { timeWheels } from '../../../components/mlo-wheel-picker/time-wheels';
import { injectCloseModal } from '../../../components/close-modal';
import { timeOfDay } from '../sheet/time-of-day';
import { durationText, isOvernight, lengthOf, noDuration, periodOf } from './work-period';

/** A start and an end time, with the hours between them. */
export interface WorkedHours {
  readonly diff: number;
  readonly start: string;
  readonly end: string;
}

/** Calculates hours from a start and an end time. Returns them when the user confirms. */
@Component({
  selector: 'app-mlo-time-calculator',
  imports: [IonButton, IonItem, IonLabel],
  template: `
    <h2 class="mlo-dialog-title">Duration Calculator</h2>
    <ion-item lines="none">
      <ion-label>Start Time</ion-label>
      <ion-button slot="end" fill="clear" aria-label="Start Time" (click)="launchTimePicker('start')">
        {{ period().start }}
      </ion-button>
    </ion-item>
    <ion-item lines="none">
      <ion-label>
        End Time
        @if (overnight()) {
          <small>(next day)</small>
        }
      </ion-label>
      <ion-button slot="end" fill="clear" aria-label="End Time" (click)="launchTimePicker('end')">
        {{ period().end }}
      </ion-button>
    </ion-item>
    <output>{{ diff() }}</output>
    <div class="alert-buttons">
      <button type="button" (click)="dismiss()">Cancel</button>
      <button type="button" [disabled]="confirmDisabled()" (click)="confirm()">Confirm</button>
    </div>
  `,
  styles: `
    ion-button {
      margin: 0;
      font-size: var(--mlo-text-large);
      font-variant-numeric: tabular-nums;
    }

    output {
      display: block;
      padding: 8px 16px 16px;
      font-weight: 600;
      text-align: center;
    }
  `,
})
export class MarloTimeCalculatorComponent {
  private readonly wheels = inject(MarloWheelPickerService);
  private readonly close = injectCloseModal();

  readonly start = input('');
  readonly end = input('');
  /** The day of the work. A night in which the clocks change is an hour longer or shorter. */
  readonly date = input.required<string>();

  protected readonly period = linkedSignal(() => periodOf(this.start(), this.end()));
  protected readonly overnight = computed(() => isOvernight(this.period()));
  private readonly minutes = computed(() => lengthOf(this.period(), this.date()));
  protected readonly diff = computed(() => durationText(this.minutes()));
  protected readonly confirmDisabled = computed(() => this.diff() === noDuration);

  protected async launchTimePicker(which: 'start' | 'end'): Promise<void> {
    const chosen = await this.wheels.choose(timeWheels(new Date(`2000-01-01T${this.period()[which]}`)));
    if (chosen) this.period.update(period => ({ ...period, [which]: timeOfDay(chosen.hours * 60 + chosen.mins) }));
  }

  protected confirm(): void {
    this.close({ diff: this.minutes() / 60, ...this.period() } satisfies WorkedHours);
  }

  protected dismiss(): void {
    this.close();
  }
}
