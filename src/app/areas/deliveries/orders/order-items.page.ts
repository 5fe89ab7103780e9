import { Component, inject, input } from '@angular/core';
import { IonButtons, IonContent, IonHeader, IonItem, IonLabel, IonTitle, IonToolbar } from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { MarloFactsComponent } from '../../../components/mlo-facts/mlo-facts.component';
import { ListRows } from '../../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { quantityOutstanding } from '../delivery/delivery-rules';
import { MarloDeliveryOrderService } from './marlo-delivery-order.service';
import type { PurchaseOrderDocument, PurchaseOrderDocumentDetailLine } from './purchase-order-document';

/** The items of an order, with the quantities delivered and outstanding. */
@Component({
  selector: 'app-order-items',
  imports: [
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloFactsComponent,
    MarloListComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><mlo-close-button /></ion-buttons>
        <ion-title>Items</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <mlo-list #list [rows]="lines.all()" [hasFailed]="lines.haveFailed()" empty="This Purchase Order has no Lines">
        @for (line of list.shown(); track line.uuid) {
          <ion-item>
            <ion-label class="ion-text-wrap">
              <h2>
                {{ line.description }} <small>({{ line.units }})</small>
              </h2>
              <mlo-facts
                [values]="[
                  ['Ordered', line.quantityOrdered],
                  ['Delivered', line.quantityDeliveredPreviously],
                  ['Outstanding', quantityOutstanding(line)],
                ]"
              />
            </ion-label>
          </ion-item>
        }
      </mlo-list>
    </ion-content>
  `,
})
export class OrderItemsPage {
  private readonly orders = inject(MarloDeliveryOrderService);
  readonly deliveryOrder = input.required<PurchaseOrderDocument>();

  protected readonly lines = new ListRows<PurchaseOrderDocumentDetailLine>();
  protected readonly quantityOutstanding = quantityOutstanding;

  protected ionViewDidEnter(): void {
    void this.lines.load(() => this.orders.getLines(this.deliveryOrder().uuid));
  }
}
