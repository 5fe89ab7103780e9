import { Component, computed, inject, signal } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonList,
  IonRadio,
  IonRadioGroup,
  IonRefresher,
  IonRefresherContent,
  IonSpinner,
  IonTitle,
  IonToolbar,
  type RefresherCustomEvent,
} from '@ionic/angular';
import { whilePulled } from '../../components/while-pulled';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { Company, type CompanyEntry } from '../../services/account/company';
import { MarloAccessService } from '../../services/account/marlo-access.service';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloEmployeesPickListService } from '../../services/reference/marlo-employees-pick-list.service';
import { MarloRelayService } from '../../services/relay/marlo-relay.service';
import { fieldsOf, type RelayReply } from '../../services/relay/relay-reply';

/** Stores which company the user works in; the home page, when it is entered next, makes it the current one. */
@Component({
  selector: 'app-company-select',
  imports: [
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonItemDivider,
    IonLabel,
    IonList,
    IonRadio,
    IonRadioGroup,
    IonRefresher,
    IonRefresherContent,
    IonSpinner,
    IonTitle,
    IonToolbar,
  ],
  templateUrl: './company-select.page.html',
})
export class CompanySelectPage {
  private readonly access = inject(MarloAccessService);
  private readonly app = inject(MarloAppService);
  private readonly companyService = inject(MarloCompanyService);
  private readonly employees = inject(MarloEmployeesPickListService);
  private readonly identities = inject(MarloIdentityService);
  private readonly relay = inject(MarloRelayService);

  protected readonly isMasked = signal(true);
  protected readonly companies = signal<readonly Company[]>([]);
  protected readonly selectedCompanyUuid = computed(() => this.app.appSettings().selectedCompanyUuid);

  constructor() {
    void this.init();
  }

  private async init(): Promise<void> {
    try {
      this.companies.set(await this.companyService.getAll());
    } finally {
      this.isMasked.set(false);
    }
  }

  protected async selectCompany(uuid: string): Promise<void> {
    this.app.editAppSettings(settings => {
      settings.selectedCompanyUuid = uuid;
    });
    await this.app.saveAppSettings();
  }

  protected doRefresh(event: RefresherCustomEvent): Promise<void> {
    return whilePulled(event, () => this.refresh());
  }

  private async refresh(): Promise<void> {
    const askedBy = this.identities.identity()?.accessToken;
    const reply = fieldsOf<RelayReply & { companies: CompanyEntry[] }>(await this.relay.call(Endpoint.getCompanies));
    const isForSomebodyElse = this.identities.identity()?.accessToken !== askedBy;
    if (reply.statusCode !== RelayResponseStatusCode.success || !reply.companies || isForSomebodyElse) return;
    this.isMasked.set(true);
    const companies = reply.companies.map(entry => Company.fromServerResponse(entry));
    await this.companyService.saveAll(companies).finally(() => this.init());
    // The notice of a locked account sends the user here; whether it still is stands in the list of employees.
    if (this.access.accountIsLocked()) await this.employees.getFromServer();
  }
}
