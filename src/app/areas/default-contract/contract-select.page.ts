import {
  CdkFixedSizeVirtualScroll,
  CdkVirtualForOf,
  CdkVirtualScrollableElement,
  CdkVirtualScrollViewport,
} from '@angular/cdk/scrolling';
import { Component, computed, inject, signal } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonList,
  IonRadio,
  IonRadioGroup,
  IonRefresher,
  IonRefresherContent,
  IonSpinner,
  IonTitle,
  IonToggle,
  IonToolbar,
  type RefresherCustomEvent,
  type ViewDidEnter,
} from '@ionic/angular';
import { RefresherDirective } from '../../components/refresher.directive';
import { pullToRefresh } from '../../components/pull-to-refresh';
import { timeSince } from '../../infrastructure/utils/dates';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import type { Contract } from '../../services/reference/contract';
import { MarloContractService } from '../../services/reference/marlo-contract.service';
import { MarloContractsPickListService } from '../../services/reference/marlo-contracts-pick-list.service';

/** Sets the default contract of new documents, or none: the user is then asked every time. */
@Component({
  selector: 'app-contract-select',
  imports: [
    CdkFixedSizeVirtualScroll,
    CdkVirtualForOf,
    CdkVirtualScrollViewport,
    CdkVirtualScrollableElement,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonList,
    IonRadio,
    IonRadioGroup,
    IonRefresher,
    IonRefresherContent,
    IonSpinner,
    IonTitle,
    IonToggle,
    IonToolbar,
    RefresherDirective,
  ],
  templateUrl: './contract-select.page.html',
  styleUrl: './contract-select.page.css',
})
export class ContractSelectPage implements ViewDidEnter {
  private readonly app = inject(MarloAppService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contractService = inject(MarloContractService);
  private readonly pickList = inject(MarloContractsPickListService);
  protected readonly identity = inject(MarloIdentityService);

  protected readonly company = this.companies.currentCompany;
  protected readonly isMasked = signal(true);
  /** State of the toggle, which can be on before a contract has been chosen. */
  protected readonly useDefault = signal(true);
  protected readonly contracts = signal<readonly Contract[]>([]);
  protected readonly lastRefreshed = computed(() =>
    timeSince(this.company()?.contractsRefreshed, this.app.appSettings().dateDisplayFormat),
  );
  protected readonly keyOf = (_: number, { uuid }: Contract) => uuid;

  ionViewDidEnter(): void {
    void this.init();
  }

  private async init(): Promise<void> {
    try {
      // Before the first download, only contracts of unsent documents are stored. They must not look like the whole list.
      const isDownloaded = !!this.company()?.contractsRefreshed;
      this.show(isDownloaded ? await this.contractService.getAll({ skipChildCollections: true }) : []);
    } finally {
      this.isMasked.set(false);
    }
  }

  private show(contracts: readonly Contract[]): void {
    this.contracts.set(contracts);
    this.useDefault.set(!!this.company()?.defaultContractId);
  }

  protected async toggleChanged(useDefault: boolean): Promise<void> {
    this.useDefault.set(useDefault);
    if (!useDefault) await this.selectContract(null);
  }

  protected async selectContract(uuid: string | null): Promise<void> {
    await this.companies.editCurrentCompany(company => {
      company.defaultContractId = uuid;
    });
  }

  protected doRefresh(event: RefresherCustomEvent): Promise<void> {
    return pullToRefresh(event, async () => this.show(await this.pickList.getFromServer()));
  }
}
