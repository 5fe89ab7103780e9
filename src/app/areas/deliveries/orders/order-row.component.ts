import { Component, computed, inject, input, output, signal } from '@angular/core';
import { IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel } from '@ionic/angular';
import { MarloFactsComponent } from '../../../components/mlo-facts/mlo-facts.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { HighlightSearchPipe } from '../../../components/pipes/highlight-search.pipe';
import { OrderStatus } from '../../../infrastructure/enums/orders';
import { formatDate } from '../../../infrastructure/utils/dates';
import { linesAsHtml } from '../../../infrastructure/utils/html';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { OrderItemsPage } from './order-items.page';
import type { PurchaseOrderDocument } from './purchase-order-document';
import { linesOfAddress } from './site-address';

const statuses: Record<OrderStatus, string> = {
  [OrderStatus.print]: 'Awaiting Delivery',
  [OrderStatus.waitingDelivery]: 'Awaiting Delivery',
  [OrderStatus.waitingInvoice]: 'For Invoice',
  [OrderStatus.complete]: 'Complete',
};

/** An order in the list, with actions to show its items or site address and to record a delivery. */
@Component({
  selector: 'app-order-row',
  imports: [
    HighlightSearchPipe,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    MarloFactsComponent,
    MarloIconComponent,
  ],
  templateUrl: './order-row.component.html',
  styles: `
    :host {
      display: block;
    }

    .status dd {
      white-space: normal;
    }
  `,
})
export class OrderRowComponent {
  private readonly alerts = inject(MarloAlertService);
  private readonly modals = inject(MarloModalService);
  private readonly settings = inject(MarloAppService).appSettings;

  readonly order = input.required<PurchaseOrderDocument>();
  readonly searchString = input.required<string>();
  readonly showCheckedStatus = input.required<boolean>();
  readonly showStatus = input.required<boolean>();
  readonly opened = output();

  /** The swipe options are only rendered once the row is touched or focused, since few rows are ever swiped. */
  protected readonly isTouched = signal(false);

  protected readonly orderDate = computed(() => this.dateText(this.order().poDate));
  protected readonly dueDate = computed(() => this.dateText(this.order().dueDate));
  protected readonly status = computed(() => statuses[this.order().orderStatus!] ?? '');

  private dateText(date: string): string {
    return formatDate(date, this.settings().dateDisplayFormat);
  }

  protected async openOrder(row: IonItemSliding): Promise<void> {
    await row.close();
    this.opened.emit();
  }

  protected async showOrderItems(row: IonItemSliding): Promise<void> {
    await row.close();
    await this.modals.show(OrderItemsPage, { deliveryOrder: this.order() });
  }

  protected async showSiteAddress(row: IonItemSliding): Promise<void> {
    await row.close();
    const address = linesOfAddress(this.order().siteReference);
    await this.alerts.tellWithCopyButton('Site Address', linesAsHtml(address), address, 'Site Address');
  }
}
