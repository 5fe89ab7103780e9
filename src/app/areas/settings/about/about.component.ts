import { Component, inject, signal } from '@angular/core';
import { IonItem, IonLabel, IonList, IonListHeader, IonNote, Platform } from '@ionic/angular';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { joinWhileBusy } from '../../../infrastructure/utils/concurrency';
import { Device } from '../../../platform/device';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { DeviceModels } from '../device-models';
import { SchemaUpgradesPage } from '../schema-upgrades.page';
import { operatingSystemName } from './operating-system';

/** What support asks for: the app, the device and the server. */
@Component({
  selector: 'app-about',
  imports: [IonItem, IonLabel, IonList, IonListHeader, IonNote, MarloIconComponent],
  templateUrl: './about.component.html',
  styles: `
    ion-note {
      max-width: 65%;
      margin-inline-start: 16px;
      overflow-wrap: anywhere;
      text-align: end;
    }
  `,
})
export class AboutComponent {
  private readonly database = inject(MarloDatabaseService);
  private readonly modals = inject(MarloModalService);
  private readonly platform = inject(Platform);
  private readonly toasts = inject(MarloToastsService);
  protected readonly app = inject(MarloAppService);
  protected readonly identity = inject(MarloIdentityService).identity;

  protected readonly schemaVersion = signal('Checking...');
  private readonly device = inject(Device).information();
  protected readonly manufacturer = this.device.manufacturer;
  protected readonly model = DeviceModels.resolve(this.device.model);
  protected readonly isIos = this.platform.is('ios');
  protected readonly system = [
    operatingSystemName(this.isIos, this.platform.is('ipad'), this.device.osVersion),
    this.device.osVersion,
  ].join(' ');

  constructor() {
    void this.readSchemaVersion();
  }

  private async readSchemaVersion(): Promise<void> {
    const version = await this.database.getSchemaVersion().catch(this.toasts.reportError);
    if (version !== undefined) this.schemaVersion.set(String(version));
  }

  protected readonly showDbUpgrades = joinWhileBusy(() => this.modals.show(SchemaUpgradesPage));
}
