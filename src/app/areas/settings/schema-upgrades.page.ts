import { Component, computed, inject, signal } from '@angular/core';
import {
  IonButtons,
  IonContent,
  IonHeader,
  IonInfiniteScroll,
  IonInfiniteScrollContent,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonList,
  IonNote,
  IonSpinner,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { GrowingList } from '../../components/growing-list';
import { MarloCloseButtonComponent } from '../../components/mlo-close-button/mlo-close-button.component';
import { MarloDatabaseService } from '../../services/database/marlo-database.service';
import type { SchemaStep } from '../../services/database/schema-step';
import { SchemaUpdater } from '../../services/database/schema-updater';

/** The schema steps that this device's database has been through, newest first. */
@Component({
  selector: 'app-schema-upgrades',
  imports: [
    IonButtons,
    IonContent,
    IonHeader,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonItem,
    IonItemDivider,
    IonLabel,
    IonList,
    IonNote,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
  ],
  templateUrl: './schema-upgrades.page.html',
  styleUrl: './schema-upgrades.page.css',
})
export class SchemaUpgradesPage {
  private readonly database = inject(MarloDatabaseService);

  protected readonly upgrades = signal<readonly SchemaStep[] | null>(null);
  protected readonly list = new GrowingList(
    computed(() => this.upgrades() ?? []),
    () => 20,
    10,
  );

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    this.upgrades.set(SchemaUpdater.getCompletedUpdates(await this.database.getSchemaVersion()));
  }
}
