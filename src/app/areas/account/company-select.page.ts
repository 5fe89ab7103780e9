import { Component, computed, effect, inject, untracked } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonRadio,
  IonRadioGroup,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import type { Company } from '../../services/account/company';
import { CompanyDownload } from '../../services/account/company-download';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { MarloAccessService } from '../../services/account/marlo-access.service';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloEmployeesPickListService } from '../../services/reference/marlo-employees-pick-list.service';

/** Stores the chosen company. The home page makes it the current one when it is next shown. */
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
    IonRadio,
    IonRadioGroup,
    IonTitle,
    IonToolbar,
    MarloListComponent,
  ],
  templateUrl: './company-select.page.html',
})
export class CompanySelectPage {
  private readonly access = inject(MarloAccessService);
  private readonly app = inject(MarloAppService);
  private readonly companyService = inject(MarloCompanyService);
  private readonly download = inject(CompanyDownload);
  private readonly employees = inject(MarloEmployeesPickListService);

  protected readonly companies = new ListRows<Company>();
  protected readonly selectedCompanyUuid = computed(() => this.app.appSettings().selectedCompanyUuid);

  constructor() {
    effect(() => {
      this.companyService.companies(); // changes with every download
      untracked(() => void this.companies.load(() => this.companyService.getAll()));
    });
  }

  protected async selectCompany(uuid: string): Promise<void> {
    this.app.editAppSettings(settings => {
      settings.selectedCompanyUuid = uuid;
    });
    await this.app.saveAppSettings();
  }

  protected readonly refresh = async (): Promise<void> => {
    if (!(await this.download.refresh()))
      throw new UserFacingError('Server Error', "The server didn't return any companies");
    // The "account locked" notice sends users here. The lock itself is part of the employee record.
    if (this.access.accountIsLocked()) await this.employees.getFromServer();
  };
}
