import { Component, input } from '@angular/core';
import { IonButton, IonItem, IonLabel } from '@ionic/angular';
import { MarloIconComponent } from './mlo-icon/mlo-icon.component';

/** Explains at the top of a page why it is read-only. */
@Component({
  selector: 'mlo-sent-notice',
  imports: [IonButton, IonItem, IonLabel, MarloIconComponent],
  template: `
    <ion-item class="mlo-notice danger" lines="none">
      <mlo-icon slot="start" name="lock" />
      <ion-label class="ion-text-wrap">
        This {{ kind() }} {{ explain() ? 'is locked' : 'has already been submitted' }}
      </ion-label>
      @if (explain(); as tell) {
        <ion-button slot="end" fill="outline" color="danger" (click)="tell()">Why?</ion-button>
      }
    </ion-item>
  `,
})
export class MarloSentNoticeComponent {
  /** The document type as users know it, such as "Time Sheet". */
  readonly kind = input.required<string>();
  /** Adds a button that explains more. */
  readonly explain = input<() => unknown>();
}
