import { Component, input } from '@angular/core';
import { IonButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import { closesOwnModal } from '../../../components/own-modal';
import type { PurchaseOrder, PurchaseOrderLine } from '../../../infrastructure/classes/purchase-order';

/** Edits one line of an order and hands the finished line back; nothing when the user thinks better of it. */
@Component({
  selector: 'app-purchase-order-line',
  imports: [IonButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-button (click)="close()">Close</ion-button></ion-buttons>
        <ion-title>Line</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content><p class="nothing-here">This part of the app is still to come.</p></ion-content>
  `,
})
export class PurchaseOrderLinePage {
  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly line = input.required<PurchaseOrderLine>();
  protected readonly close = closesOwnModal();
}
