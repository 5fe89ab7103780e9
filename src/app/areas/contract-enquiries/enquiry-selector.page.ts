import { Component, effect, inject, signal, untracked } from '@angular/core';
import {
  IonAvatar,
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonList,
  IonSpinner,
  IonTitle,
  IonToolbar,
  NavController,
  type ViewDidEnter,
} from '@ionic/angular';
import { timeSince } from '../../infrastructure/utils/dates';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloContractEnquiryService } from './enquiry/marlo-contract-enquiry.service';

/** Shows how many contracts are available and when they were downloaded, and downloads them again. */
@Component({
  selector: 'app-enquiry-selector',
  imports: [
    IonAvatar,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonItemDivider,
    IonLabel,
    IonList,
    IonSpinner,
    IonTitle,
    IonToolbar,
  ],
  templateUrl: './enquiry-selector.page.html',
  styles: `
    ion-list {
      max-width: 640px;
    }

    :host .grouped .list-inset {
      margin: 16px auto;
      width: calc(100% - 24px);
    }

    ion-item-divider {
      position: static;
    }

    ion-item-divider ion-label {
      font-weight: 400;
    }
  `,
})
export class EnquirySelectorPage implements ViewDidEnter {
  private readonly companies = inject(MarloCompanyService);
  protected readonly enquiries = inject(MarloContractEnquiryService);
  private readonly navigation = inject(NavController);
  private readonly settings = inject(MarloAppService).appSettings;
  private readonly toasts = inject(MarloToastsService);

  protected readonly isMasked = signal(true);
  protected readonly available = signal(0);
  protected readonly lastRefreshed = signal('');

  constructor() {
    // The download may have been started on an earlier visit.
    effect(() => {
      if (!this.enquiries.isDownloading()) untracked(() => void this.read());
    });
  }

  ionViewDidEnter(): void {
    void this.read();
  }

  private async read(): Promise<void> {
    const refreshed = this.companies.currentCompany()?.contractEnquiryRefreshed;
    this.lastRefreshed.set(timeSince(refreshed, this.settings().dateDisplayFormat));
    try {
      this.available.set(await this.enquiries.count());
    } catch (error) {
      this.toasts.reportError(error);
    }
    this.isMasked.set(false);
  }

  protected openList(): void {
    void this.navigation.navigateForward('/contract-enquiry/list');
  }
}
