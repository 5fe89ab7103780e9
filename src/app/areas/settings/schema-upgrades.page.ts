import { Component, inject, signal } from '@angular/core';
import {
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonNote,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../components/mlo-close-button/mlo-close-button.component';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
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
    IonItem,
    IonItemDivider,
    IonLabel,
    IonNote,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloListComponent,
  ],
  templateUrl: './schema-upgrades.page.html',
  styles: `
    ion-note {
      align-self: center;
      padding-block: 0;
    }
  `,
})
export class SchemaUpgradesPage {
  private readonly database = inject(MarloDatabaseService);

  protected readonly upgrades = signal<readonly SchemaStep[] | undefined>(undefined);

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    this.upgrades.set(SchemaUpdater.getCompletedUpdates(await this.database.getSchemaVersion()));
  }
}
