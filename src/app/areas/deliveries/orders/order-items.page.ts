import { Component, inject, input, signal } from '@angular/core';
import { IonButtons, IonContent, IonHeader, IonItem, IonLabel, IonTitle, IonToolbar } from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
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
      <mlo-list #list [rows]="lines()" [hasFailed]="hasFailed()" empty="This Purchase Order has no Lines">
        @for (line of list.shown(); track line.uuid) {
          <ion-item>
            <ion-label class="ion-text-wrap">
              <h2>
                {{ line.description }} <small>({{ line.units }})</small>
              </h2>
              <dl>
                <dt>Ordered</dt>
                <dt>Delivered</dt>
                <dt>Outstanding</dt>
                <dd>{{ line.quantityOrdered }}</dd>
                <dd>{{ line.quantityDeliveredPreviously }}</dd>
                <dd>{{ quantityOutstanding(line) }}</dd>
              </dl>
            </ion-label>
          </ion-item>
        }
      </mlo-list>
    </ion-content>
  `,
  styles: `
    small {
      font-weight: 400;
    }

    dl {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      margin: 8px 0 0;
      text-align: end;
    }

    dt {
      color: var(--ion-color-medium);
      font-size: var(--mlo-text-small);
    }

    dd {
      margin: 0;
      font-weight: 500;
    }
  `,
})
export class OrderItemsPage {
  private readonly orders = inject(MarloDeliveryOrderService);
  private readonly toasts = inject(MarloToastsService);
  readonly deliveryOrder = input.required<PurchaseOrderDocument>();

  protected readonly lines = signal<readonly PurchaseOrderDocumentDetailLine[] | undefined>(undefined);
  protected readonly hasFailed = signal(false);
  protected readonly quantityOutstanding = quantityOutstanding;

  protected async ionViewDidEnter(): Promise<void> {
    try {
      this.lines.set(await this.orders.getLines(this.deliveryOrder().uuid));
    } catch (error) {
      this.toasts.reportError(error);
      this.hasFailed.set(true);
    }
  }
}
