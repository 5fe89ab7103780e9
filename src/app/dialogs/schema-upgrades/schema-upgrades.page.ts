import { Component, computed, inject, signal } from '@angular/core';
import {
  type InfiniteScrollCustomEvent,
  IonButton,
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
  ModalController,
  Platform,
} from '@ionic/angular';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { MarloDatabaseService } from '../../services/local-storage/marlo-database.service';
import type { SchemaStep } from '../../services/local-storage/schema-step';
import { SchemaUpdater } from '../../services/local-storage/schema-updater';

/** The schema steps that this device's database has been through, newest first. */
@Component({
  selector: 'app-schema-upgrades',
  imports: [
    IonButton,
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
    MarloIconComponent,
  ],
  templateUrl: './schema-upgrades.page.html',
  styleUrl: './schema-upgrades.page.css',
})
export class SchemaUpgradesPage {
  private readonly database = inject(MarloDatabaseService);
  private readonly modals = inject(ModalController);

  protected readonly isIos = inject(Platform).is('ios');
  protected readonly upgrades = signal<readonly SchemaStep[] | null>(null);
  private readonly shownRows = signal(20);
  protected readonly displayedUpgrades = computed(() => this.upgrades()?.slice(0, this.shownRows()) ?? []);
  protected readonly allShown = computed(() => this.displayedUpgrades().length === (this.upgrades()?.length ?? 0));

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    this.upgrades.set(SchemaUpdater.getCompletedUpdates(await this.database.getSchemaVersion()));
  }

  protected doScroll(event: InfiniteScrollCustomEvent): void {
    this.shownRows.update(rows => rows + 10);
    void event.target.complete();
  }

  protected dismiss(): void {
    void this.modals.dismiss();
  }
}
