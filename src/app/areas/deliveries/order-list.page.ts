import { Component, computed, inject, signal, viewChild } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonMenuButton,
  IonSelect,
  IonSelectOption,
  IonTitle,
  IonToolbar,
  type ViewWillEnter,
} from '@ionic/angular';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { MarloSearchComponent } from '../../components/mlo-search.component';
import { DefaultCheckedStatus } from '../../infrastructure/enums/company-parameters';
import { timeSince } from '../../infrastructure/utils/dates';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloDeliveryService } from './delivery/marlo-delivery.service';
import { MarloDeliveryOrderService } from './orders/marlo-delivery-order.service';
import { OrderFilter, passes, searchableTextOf } from './orders/order-filter';
import { OrderRowComponent } from './orders/order-row.component';
import type { PurchaseOrderDocument } from './orders/purchase-order-document';

/** The orders against which a delivery can be recorded. */
@Component({
  selector: 'app-order-list',
  imports: [
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonMenuButton,
    IonSelect,
    IonSelectOption,
    IonTitle,
    IonToolbar,
    MarloListComponent,
    MarloSearchComponent,
    OrderRowComponent,
  ],
  templateUrl: './order-list.page.html',
})
export class OrderListPage implements ViewWillEnter {
  private readonly app = inject(MarloAppService);
  private readonly companies = inject(MarloCompanyService);
  private readonly deliveries = inject(MarloDeliveryService);
  private readonly store = inject(MarloDeliveryOrderService);
  private readonly toasts = inject(MarloToastsService);

  private readonly list = viewChild.required(MarloListComponent);
  private readonly once = skipWhileBusy();

  protected readonly canDoPlantHire = computed(() => this.companies.serverSupports('plantHire'));
  protected readonly showCheckedStatus = computed(
    () => this.companies.currentCompany()?.defaultPurchaseOrderCheckedStatus !== DefaultCheckedStatus.unused,
  );
  protected readonly filters = computed(() => [
    { value: OrderFilter.all, text: 'All' },
    ...(this.showCheckedStatus() ? [{ value: OrderFilter.allCheck, text: 'All (checked)' }] : []),
    { value: OrderFilter.wait, text: 'Awaiting Delivery' },
    { value: OrderFilter.invoice, text: 'For Invoice' },
  ]);
  /** Back offices without plant hire support have no order statuses, so every order is shown. */
  protected readonly filter = computed(() =>
    this.canDoPlantHire() ? ((this.app.appSettings().orderFilter || OrderFilter.all) as OrderFilter) : OrderFilter.all,
  );

  protected readonly orders = new ListRows<PurchaseOrderDocument>();
  protected readonly listLastRefreshed = signal('');
  protected readonly searchString = signal('');
  /** Computed by the first search, not when the list is loaded. */
  private readonly searchableTexts = computed(() => this.orders.all()?.map(searchableTextOf) ?? []);
  protected readonly filteredList = computed(() => {
    const [text, filter, hasStatuses] = [this.searchString().toLowerCase(), this.filter(), this.canDoPlantHire()];
    const texts = text ? this.searchableTexts() : [];
    return this.orders
      .all()
      ?.filter((order, i) => (!text || texts[i]!.includes(text)) && (!hasStatuses || passes(order, filter)));
  });

  ionViewWillEnter(): void {
    void this.init().then(() => this.list().nudgeFirstRow());
  }

  private async init(): Promise<void> {
    const refreshed = this.companies.currentCompany()?.orderListRefreshed;
    await this.orders.load(() => this.store.getAll());
    this.listLastRefreshed.set(timeSince(refreshed, this.app.appSettings().dateDisplayFormat));
  }

  protected readonly refresh = async (): Promise<void> => {
    await this.store.refresh();
    await this.init();
  };

  /** If the filter can't be changed, resets the select, which would otherwise show the tapped option. */
  protected async applyOrderFilter(select: IonSelect, filter: OrderFilter): Promise<void> {
    if (filter === this.filter()) return;
    if (!this.canDoPlantHire()) {
      select.value = this.filter();
      return;
    }
    this.app.editAppSettings(settings => void (settings.orderFilter = filter));
    try {
      await this.app.saveAppSettings();
    } catch (error) {
      this.toasts.reportError(error);
    }
  }

  protected openOrder(order: PurchaseOrderDocument): Promise<void> {
    return this.once(() => this.deliveries.openFor(order));
  }
}
