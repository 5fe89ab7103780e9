import { CurrencyPipe } from '@angular/common';
import { Component, inject, signal, viewChild } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonLabel,
  IonTitle,
  IonToolbar,
  NavController,
  type ViewDidEnter,
} from '@ionic/angular';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { ContractEnquiry } from '../enquiry/contract-enquiry';
import { MarloContractEnquiryService } from '../enquiry/marlo-contract-enquiry.service';
import { findContracts, initialCriteria } from './contract-filter';
import { ContractFilterComponent } from './contract-filter.component';

/** The company's contracts, each with what it has earned or lost. */
@Component({
  selector: 'app-contracts-list',
  imports: [
    ContractFilterComponent,
    CurrencyPipe,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonTitle,
    IonToolbar,
    MarloListComponent,
  ],
  templateUrl: './contracts-list.page.html',
  styles: `
    .profit {
      margin-inline-start: 8px;
      text-align: end;
      font-variant-numeric: tabular-nums;
    }

    .gain {
      color: var(--ion-color-primary);
    }

    .loss {
      color: var(--ion-color-danger);
    }

    small {
      display: block;
    }
  `,
})
export class ContractsListPage implements ViewDidEnter {
  private readonly enquiries = inject(MarloContractEnquiryService);
  private readonly navigation = inject(NavController);
  private readonly toasts = inject(MarloToastsService);

  private readonly list = viewChild.required(MarloListComponent);
  private contractEnquiryData?: readonly ContractEnquiry[];
  protected readonly criteria = signal(initialCriteria);
  protected readonly filteredEnquiries = signal<readonly ContractEnquiry[] | undefined>(undefined);
  protected readonly hasFailed = signal(false);

  ionViewDidEnter(): void {
    void this.init();
  }

  /** Loads the contracts once, but filters them on every visit: some criteria depend on today's date. */
  private async init(): Promise<void> {
    try {
      this.contractEnquiryData ??= await this.enquiries.getAll();
      this.hasFailed.set(false);
      this.applyFilter();
    } catch (error) {
      this.toasts.reportError(error);
      this.hasFailed.set(true);
    }
  }

  protected search(): void {
    this.applyFilter();
    this.list().startOver();
  }

  private applyFilter(): void {
    this.filteredEnquiries.set(findContracts(this.contractEnquiryData!, this.criteria()));
  }

  protected openEnquiry({ uuid }: ContractEnquiry): void {
    void this.navigation.navigateForward(`/contract-enquiry/summary/${uuid}`);
  }
}
