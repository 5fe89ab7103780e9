import { Component, computed, inject, signal, viewChild } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonMenuButton,
  IonTitle,
  IonToolbar,
  type ViewWillEnter,
} from '@ionic/angular';
import { type Fact, MarloFactsComponent } from '../../components/mlo-facts/mlo-facts.component';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { MarloSearchComponent } from '../../components/mlo-search.component';
import { formatDate } from '../../infrastructure/utils/dates';
import { linesAsHtml } from '../../infrastructure/utils/html';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import type { Delivery } from '../deliveries/delivery/delivery';
import { MarloPlantOffHireService } from './off-hire/marlo-plant-off-hire.service';
import { findOnHire } from './on-hire/find-on-hire';
import { OnHireStore } from './on-hire/on-hire-store';

/** The company's plant on hire. A tap opens an item to take it off hire. */
@Component({
  selector: 'app-plant-list',
  imports: [
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonMenuButton,
    IonTitle,
    IonToolbar,
    MarloFactsComponent,
    MarloIconComponent,
    MarloListComponent,
    MarloSearchComponent,
  ],
  templateUrl: './plant-list.page.html',
})
export class PlantListPage implements ViewWillEnter {
  private readonly alerts = inject(MarloAlertService);
  private readonly offHires = inject(MarloPlantOffHireService);
  private readonly onHire = inject(OnHireStore);
  private readonly settings = inject(MarloAppService).appSettings;

  private readonly list = viewChild.required(MarloListComponent);
  private readonly once = skipWhileBusy();

  protected readonly plantOnHire = new ListRows<Delivery>();
  protected readonly searchString = signal('');
  protected readonly filteredList = computed(
    () => this.plantOnHire.all() && findOnHire(this.plantOnHire.all()!, this.searchString()),
  );
  protected readonly hasNone = computed(() => !this.plantOnHire.all()?.length);

  ionViewWillEnter(): void {
    void this.readList();
  }

  protected readonly refresh = async (): Promise<void> => {
    await this.offHires.refresh();
    await this.readList();
  };

  private async readList(): Promise<void> {
    await this.plantOnHire.load(() => this.onHire.getAll());
    this.list().nudgeFirstRow();
  }

  protected factsOf({ deliveryNumber, poNumber, deliveryDate, internalRef, supplierRef }: Delivery): readonly Fact[] {
    return [
      ['Del No', deliveryNumber],
      ['P/O No', poNumber],
      ['Del Date', formatDate(deliveryDate, this.settings().dateDisplayFormat), 'whole'],
      ['Internal Ref', internalRef || '(none)'],
      ['Supplier', supplierRef, 'wide'],
    ];
  }

  protected async showSupplier({ supplierRef, supplierName }: Delivery, row: IonItemSliding): Promise<void> {
    await row.close();
    const details = `Ref: ${supplierRef}\nName: ${supplierName}`;
    await this.alerts.tellWithCopyButton('Supplier Details', linesAsHtml(details), details, 'Supplier Details');
  }

  protected openHire(record: Delivery): Promise<void> {
    return this.once(() => this.offHires.openFor(record));
  }
}
