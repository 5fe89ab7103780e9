import { Component, inject, signal, viewChild } from '@angular/core';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonNote,
  IonTitle,
  IonToolbar,
  type ViewWillEnter,
} from '@ionic/angular';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { MloDatePipe } from '../../components/pipes/mlo-date.pipe';
import { html } from '../../infrastructure/utils/html';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { UserContexts } from '../../services/account/user-context';
import { MarloWhoAmIService } from '../../services/account/marlo-who-am-i.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloEmployeeService } from '../../services/reference/marlo-employee.service';
import { MarloEmployeesPickListService } from '../../services/reference/marlo-employees-pick-list.service';
import type { PickListItem } from '../../services/reference/pick-list-item';
import { MarloTimeSheetsService } from './sheet/marlo-time-sheets.service';
import type { TimeSheet } from './sheet/time-sheet';
import { TimeSheetStore } from './sheet/time-sheet-store';

/** The company's time sheets that have not been sent yet. */
@Component({
  selector: 'app-time-sheet-list',
  imports: [
    IonBackButton,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonNote,
    IonTitle,
    IonToolbar,
    MarloIconComponent,
    MarloListComponent,
    MloDatePipe,
  ],
  templateUrl: './time-sheet-list.page.html',
})
export class TimeSheetListPage implements ViewWillEnter {
  private readonly alerts = inject(MarloAlertService);
  private readonly contexts = inject(UserContexts);
  private readonly employees = inject(MarloEmployeeService);
  private readonly employeeList = inject(MarloEmployeesPickListService);
  private readonly loader = inject(MarloLoaderService);
  private readonly sheets = inject(MarloTimeSheetsService);
  private readonly store = inject(TimeSheetStore);
  private readonly toasts = inject(MarloToastsService);
  private readonly whoAmI = inject(MarloWhoAmIService);
  private readonly list = viewChild.required(MarloListComponent);
  protected readonly settings = inject(MarloAppService).appSettings;

  private readonly once = skipWhileBusy();

  protected readonly timeSheets = new ListRows<TimeSheet>();
  private readonly employeePickList = signal<readonly PickListItem[]>([]);

  ionViewWillEnter(): void {
    void this.init();
  }

  private async init(): Promise<void> {
    await this.timeSheets.load(async () => {
      const [sheets, { options }] = await Promise.all([
        this.store.getAll({ sent: false, skipChildCollections: true }),
        this.employeeList.refreshPickList(true),
      ]);
      this.employeePickList.set(options);
      return sheets;
    });
    this.list().nudgeFirstRow();
  }

  /** Falls back to the key if the employee is no longer stored. */
  protected getEmployeeName(employeeId: string): string {
    return this.employeePickList().find(({ value }) => value === employeeId)?.description ?? employeeId;
  }

  protected openTimeSheet(sheet: TimeSheet): Promise<void> {
    return this.once(() => this.sheets.openTabs(sheet));
  }

  protected addTimeSheet(): Promise<void> {
    return this.once(async () => {
      const { isSamePage } = this.contexts.capture();
      const stored = await this.employees.getAll();
      const isReady = stored.length > 0 || (await this.getEmployeesFromServer());
      if (isReady && isSamePage()) await this.sheets.openTabs(this.sheets.create());
    });
  }

  /** Downloads user and employees on a new device. Returns false if the user declines. */
  private async getEmployeesFromServer(): Promise<boolean> {
    const mayContinue = await this.alerts.ask(
      'Information Needed',
      html`It looks like you've not been here before. <br /><br />
        We need to get some information from Brimley before continuing.`,
      'Continue',
    );
    if (!mayContinue) return false;
    return this.loader.during('Getting information...', async () => {
      await this.whoAmI.refresh();
      await this.employeeList.getFromServer();
      return true;
    });
  }

  protected async deletePrompt(sheet: TimeSheet, row: IonItemSliding): Promise<void> {
    await row.close();
    const mayDelete = await this.alerts.ask(
      'Delete Time Sheet',
      html`Are you sure you want to delete this Time Sheet? <br /><br />
        It will be deleted immediately. <br /><br />
        <strong>This cannot be undone.</strong>`,
      'Delete',
      'danger',
    );
    if (mayDelete) await this.once(() => this.deleteTimeSheet(sheet));
  }

  private async deleteTimeSheet({ uuid }: TimeSheet): Promise<void> {
    await this.store.deleteAll([uuid]);
    this.timeSheets.all.update(sheets => sheets?.filter(sheet => sheet.uuid !== uuid));
    this.toasts.success('Time Sheet Deleted');
  }
}
