import { Component, inject, signal } from '@angular/core';
import { IonContent, IonSpinner, IonToolbar } from '@ionic/angular';
import { MarloDocumentHeaderComponent } from '../../../components/mlo-document-header/mlo-document-header.component';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { MarloPurchaseOrderSummaryComponent } from '../lines/mlo-purchase-order-summary.component';
import { MarloPurchaseOrderValidationBarComponent } from '../lines/mlo-purchase-order-validation-bar.component';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import { OrderAddressComponent } from './order-address.component';
import { OrderChoices } from './order-choices';
import { OrderDetailsComponent } from './order-details.component';

/** The first tab of an open order: all but its lines. */
@Component({
  selector: 'app-purchase-order-header',
  imports: [
    IonContent,
    IonSpinner,
    IonToolbar,
    MarloDocumentHeaderComponent,
    MarloPurchaseOrderSummaryComponent,
    MarloPurchaseOrderValidationBarComponent,
    MarloSegmentsComponent,
    OrderAddressComponent,
    OrderDetailsComponent,
  ],
  providers: [OrderChoices],
  template: `
    @let order = purchaseOrder();
    <mlo-document-header title="Purchase Order" [masked]="isMasked()">
      <ion-toolbar>
        <mlo-segments [segments]="segments" [(value)]="showSegment" />
      </ion-toolbar>
    </mlo-document-header>

    <ion-content>
      @if (isMasked()) {
        <div class="mask"><ion-spinner /></div>
      } @else if (order) {
        @switch (showSegment()) {
          @case ('header') {
            <app-order-details />
          }
          @case ('address') {
            <app-order-address />
          }
          @case ('summary') {
            <mlo-purchase-order-summary [purchaseOrder]="order" />
          }
        }
      }
    </ion-content>

    @if (order && !isMasked()) {
      <mlo-purchase-order-validation-bar mode="header" [purchaseOrder]="order" />
    }
  `,
  styles: `
    app-order-address {
      display: block;
      max-width: 640px;
      margin: 0 auto;
      padding: 0 16px 24px;
    }
  `,
})
export class PurchaseOrderHeaderPage {
  protected readonly choices = inject(OrderChoices);
  protected readonly purchaseOrder = inject(MarloPurchaseOrderService).currentPurchaseOrder;

  protected readonly isMasked = signal(true);
  protected readonly showSegment = signal<'header' | 'address' | 'summary'>('header');
  protected readonly segments = [
    { value: 'header', text: 'Details' },
    { value: 'address', text: 'Address' },
    { value: 'summary', text: 'Summary' },
  ] as const;

  constructor() {
    void this.init();
  }

  private async init(): Promise<void> {
    try {
      await this.choices.init();
    } finally {
      this.isMasked.set(false);
    }
  }
}
