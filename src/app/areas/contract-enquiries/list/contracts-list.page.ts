import { CurrencyPipe } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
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
import { ListRows } from '../../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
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

  protected readonly contracts = new ListRows<ContractEnquiry>();
  protected readonly criteria = signal(initialCriteria);
  protected readonly appliedCriteria = signal(initialCriteria);
  protected readonly filteredEnquiries = signal<readonly ContractEnquiry[] | undefined>(undefined);

  ionViewDidEnter(): void {
    void this.init();
  }

  /** Loads the contracts once, but filters them on every visit: some criteria depend on today's date. */
  private async init(): Promise<void> {
    if (!this.contracts.all()) await this.contracts.load(() => this.enquiries.getAll());
    this.applyFilter();
  }

  protected applyFilter(): void {
    const contracts = this.contracts.all();
    if (!contracts) return;
    this.appliedCriteria.set(this.criteria());
    this.filteredEnquiries.set(findContracts(contracts, this.criteria()));
  }

  protected openEnquiry({ uuid }: ContractEnquiry): void {
    void this.navigation.navigateForward(`/contract-enquiry/summary/${uuid}`);
  }
}
