import { Component, computed, inject, signal } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonRadio,
  IonRadioGroup,
  IonTitle,
  IonToggle,
  IonToolbar,
  type ViewDidEnter,
} from '@ionic/angular';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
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
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonRadio,
    IonRadioGroup,
    IonTitle,
    IonToggle,
    IonToolbar,
    MarloListComponent,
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
  /** State of the toggle, which can be on before a contract has been chosen. */
  protected readonly useDefault = signal(true);
  protected readonly contracts = new ListRows<Contract>();
  protected readonly lastRefreshed = computed(() =>
    timeSince(this.company()?.contractsRefreshed, this.app.appSettings().dateDisplayFormat),
  );

  ionViewDidEnter(): void {
    void this.init();
  }

  private async init(): Promise<void> {
    // Before the first download, only contracts of unsent documents are stored. They must not look like the whole list.
    const isDownloaded = !!this.company()?.contractsRefreshed;
    await this.contracts.load(async () => (isDownloaded ? this.contractService.getAll() : []));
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

  protected readonly refresh = async (): Promise<void> => {
    await this.pickList.getFromServer();
    await this.init();
  };
}
