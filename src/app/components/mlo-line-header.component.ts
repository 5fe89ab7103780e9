import { Component, input, output } from '@angular/core';
import { IonButton, IonButtons, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import { MarloSentNoticeComponent } from './mlo-sent-notice.component';

/** The header of a dialog for a document line. Projected content appears below the toolbar. */
@Component({
  selector: 'mlo-line-header',
  imports: [IonButton, IonButtons, IonHeader, IonTitle, IonToolbar, MarloSentNoticeComponent],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (!isSent()) {
          <ion-buttons slot="start"><ion-button (click)="cancelled.emit()">Cancel</ion-button></ion-buttons>
        }
        <ion-title>{{ title() }}</ion-title>
        <ion-buttons slot="end">
          <ion-button strong [disabled]="!isSent() && !isComplete()" (click)="done.emit()">Done</ion-button>
        </ion-buttons>
      </ion-toolbar>
      <ng-content />
      @if (isSent()) {
        <mlo-sent-notice [kind]="kind()" />
      }
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class MarloLineHeaderComponent {
  readonly title = input.required<string>();
  /** What the user calls the document. */
  readonly kind = input.required<string>();
  /** A line of a sent document can only be read: "Done" closes it, and there is nothing to cancel. */
  readonly isSent = input.required<boolean>();
  readonly isComplete = input.required<boolean>();
  readonly cancelled = output();
  readonly done = output();
}
