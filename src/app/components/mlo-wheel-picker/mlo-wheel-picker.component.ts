import { Component, ElementRef, inject, input, ViewEncapsulation } from '@angular/core';
import { IonButton, IonButtons, IonPicker, IonPickerColumn, IonPickerColumnOption, IonToolbar } from '@ionic/angular';
import type { WheelColumn, WheelShortcut } from './wheel-column';

/** A picker with wheels, at the bottom of the screen. */
@Component({
  selector: 'mlo-wheel-picker',
  imports: [IonButton, IonButtons, IonPicker, IonPickerColumn, IonPickerColumnOption, IonToolbar],
  template: `
    <ion-toolbar>
      <ion-buttons slot="start">
        <ion-button color="primary" (click)="close()">Cancel</ion-button>
      </ion-buttons>
      <ion-buttons slot="end">
        @if (shortcut(); as shortcut) {
          <ion-button color="primary" (click)="close(shortcut.values())">{{ shortcut.text }}</ion-button>
        }
        <ion-button color="primary" strong (click)="done()">Done</ion-button>
      </ion-buttons>
    </ion-toolbar>
    <ion-picker>
      @for (column of columns(); track column.name) {
        <ion-picker-column [value]="column.value" (ionChange)="turned[column.name] = $any($event.detail.value)">
          @for (option of column.options; track option.value) {
            <ion-picker-column-option [value]="option.value">{{ option.text }}</ion-picker-column-option>
          }
        </ion-picker-column>
      }
    </ion-picker>
  `,
  styleUrl: './mlo-wheel-picker.component.css',
  encapsulation: ViewEncapsulation.None, // also styles the modal
})
export class MarloWheelPickerComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);

  readonly columns = input.required<readonly WheelColumn[]>();
  readonly shortcut = input<WheelShortcut>();

  /** Wheels that were not turned don't emit a value. */
  protected readonly turned: Record<string, number> = {};

  protected done(): void {
    this.close(Object.fromEntries(this.columns().map(({ name, value }) => [name, this.turned[name] ?? value])));
  }

  protected close(values?: Record<string, number>): void {
    void this.host.nativeElement.closest('ion-modal')!.dismiss(values);
  }
}
