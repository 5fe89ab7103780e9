import { Component, inject, viewChild } from '@angular/core';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonNote,
  IonTitle,
  IonToolbar,
  type ViewWillEnter,
} from '@ionic/angular';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { MloDatePipe } from '../../components/pipes/mlo-date.pipe';
import { html } from '../../infrastructure/utils/html';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloPurchaseOrderService } from './order/marlo-purchase-order.service';
import type { PurchaseOrder } from './order/purchase-order';
import { type ListedOrder, PurchaseOrderActions } from './order/purchase-order-actions';
import { PurchaseOrderNumbers } from './order/purchase-order-numbers';
import { PurchaseOrderStore } from './order/purchase-order-store';

/** The company's orders that have not been sent yet. */
@Component({
  selector: 'app-purchase-order-list',
  imports: [
    IonBackButton,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonNote,
    IonTitle,
    IonToolbar,
    MarloIconComponent,
    MarloListComponent,
    MloDatePipe,
  ],
  templateUrl: './purchase-order-list.page.html',
})
export class PurchaseOrderListPage implements ViewWillEnter {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly actions = inject(PurchaseOrderActions);
  private readonly numbers = inject(PurchaseOrderNumbers);
  private readonly orders = inject(MarloPurchaseOrderService);
  private readonly store = inject(PurchaseOrderStore);
  private readonly toasts = inject(MarloToastsService);
  private readonly list = viewChild.required(MarloListComponent);

  private readonly once = skipWhileBusy();

  protected readonly purchaseOrders = new ListRows<ListedOrder>();

  ionViewWillEnter(): void {
    void this.init();
  }

  private async init(skipNudge = false): Promise<void> {
    await this.purchaseOrders.load(() => this.actions.list(false));
    if (!skipNudge) this.list().nudgeFirstRow();
  }

  protected addPurchaseOrder(): Promise<void> {
    return this.once(async () => {
      const number = await this.getFirstNumber();
      if (number !== null) await this.actions.open(await this.orders.create(number));
    });
  }

  protected openOrderPage(order: PurchaseOrder): Promise<void> {
    return this.once(() => this.actions.open(order));
  }

  /** Reserves a number if the company's settings require one. Null if the user declines or the request fails. */
  private async getFirstNumber(): Promise<string | null> {
    const { generatePurchaseOrderNumbers, amendPurchaseOrderNumbers } = this.companies.currentCompany()!;
    if (!generatePurchaseOrderNumbers || !amendPurchaseOrderNumbers) return '';
    const mayContinue = await this.alerts.ask(
      'Purchase Order Number',
      html`Your company's settings mean we need to get the next Purchase Order Number from Brimley. <br /><br />
        Continue?`,
      'Continue',
    );
    return mayContinue ? this.numbers.getNextPurchaseOrderNumber() : null;
  }

  protected async explainOrderWarning(order: PurchaseOrder, row: IonItemSliding): Promise<void> {
    await row.close();
    await this.actions.explainWarning(order);
  }

  protected async deletePrompt(order: PurchaseOrder, row: IonItemSliding): Promise<void> {
    await row.close();
    const mayDelete = await this.alerts.ask(
      'Delete Purchase Order',
      html`Are you sure you want to delete this Purchase Order? <br /><br />
        It will be deleted immediately.<br /><br />
        <strong>This cannot be undone!</strong>`,
      'Delete',
      'danger',
    );
    if (mayDelete) await this.once(() => this.doDelete(order));
  }

  private async doDelete(order: PurchaseOrder): Promise<void> {
    try {
      await this.numbers.releaseOrderNumberIfNeeded(order);
    } catch (error) {
      this.toasts.reportError(error);
      return;
    }
    try {
      await this.store.deleteAll([order.uuid]);
    } catch (error) {
      this.toasts.error('Unable to Delete', (error as Error).message);
      return;
    }
    this.purchaseOrders.all.update(listed => listed?.filter(row => row.order.uuid !== order.uuid));
    this.toasts.success('All Done!', 'Purchase Order deleted successfully');
  }

  protected async promptGetLatest(order: PurchaseOrder, row: IonItemSliding): Promise<void> {
    await row.close();
    await this.once(async () => {
      if (await this.actions.getLatest(order)) await this.init(true);
    });
  }
}
