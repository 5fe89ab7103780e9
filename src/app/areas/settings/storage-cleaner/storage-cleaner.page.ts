import { Component, inject, input, signal } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonList,
  IonListHeader,
  IonText,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { StorageCleanerMode } from '../../../infrastructure/enums/storage-cleaner-mode';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { joinWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { SwitchRowComponent } from '../switch-row.component';
import { cleanUpSections } from './clean-up-rows';
import { type CleanUpChoice, CompanyCleanUpSetting } from './company-clean-up-setting';
import { MarloStorageCleanerService } from './marlo-storage-cleaner.service';

/** Lets the user choose which of the current company's data to delete from the device. */
@Component({
  selector: 'app-storage-cleaner',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonList,
    IonListHeader,
    IonText,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloIconComponent,
    SwitchRowComponent,
  ],
  templateUrl: './storage-cleaner.page.html',
  styleUrl: './storage-cleaner.page.css',
})
export class StorageCleanerPage {
  private readonly alerts = inject(MarloAlertService);
  private readonly cleaner = inject(MarloStorageCleanerService);
  private readonly companies = inject(MarloCompanyService);
  private readonly loader = inject(MarloLoaderService);
  private readonly toasts = inject(MarloToastsService);

  /** Not set when the page is opened by its URL: it then offers nothing to clean. */
  readonly mode = input<StorageCleanerMode>();
  protected readonly StorageCleanerMode = StorageCleanerMode;

  protected readonly hasCompany = !!this.companies.currentCompany();
  protected readonly sections = cleanUpSections(inject(MarloIdentityService));
  protected readonly setting = signal(new CompanyCleanUpSetting());

  protected choose(choice: CleanUpChoice, isOn: boolean): void {
    this.setting.update(setting => withChanges(setting, { [choice]: isOn }));
  }

  protected readonly prompt = joinWhileBusy(() => this.askAndClean());

  private async askAndClean(): Promise<void> {
    const setting = this.setting();
    const warning = setting.emptiesLists ? 'will mean some dropdown lists initially appear empty, and it ' : '';
    const agrees = await this.alerts.ask(
      'Clean Storage',
      html`Are you sure you want to clean the selected items?<br /><br /><strong
          >This ${warning}cannot be undone.</strong
        >`,
      'Clean',
    );
    if (!agrees) return;
    try {
      await this.loader.during('Cleaning Up...', () => this.cleaner.clean(setting));
    } catch (error) {
      this.toasts.reportError(error);
      return;
    }
    this.toasts.success('Done!', 'Cleaning complete');
  }
}
