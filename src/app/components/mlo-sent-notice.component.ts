import { Component, input } from '@angular/core';
import { IonButton, IonItem, IonLabel } from '@ionic/angular';
import { MarloIconComponent } from './mlo-icon/mlo-icon.component';

/** Says at the head of a screen why nothing on it can be changed. */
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
  /** "Purchase Order", "Time Sheet": what the user calls such a document. */
  readonly kind = input.required<string>();
  /** Tells the user more about it. */
  readonly explain = input<() => unknown>();
}
