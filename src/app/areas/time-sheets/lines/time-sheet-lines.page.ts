import { DecimalPipe } from '@angular/common';
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import {
  IonButton,
  IonContent,
  IonFooter,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonToolbar,
} from '@ionic/angular';
import { MarloDocumentHeaderComponent } from '../../../components/mlo-document-header/mlo-document-header.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import { requiredError } from '../../../components/mlo-problem-bar/problem';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { html } from '../../../infrastructure/utils/html';
import { skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { UserContexts } from '../../../services/account/user-context';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { employeeNames, storedEmployees } from '../../../services/reference/stored-employees';
import { type LineOutcome, TimeSheetLinePage } from '../line/time-sheet-line.page';
import { MarloTimeSheetsService } from '../sheet/marlo-time-sheets.service';
import { createFirstLine, createNextLine, putLine } from '../sheet/next-line';
import type { TimeSheetLine } from '../sheet/time-sheet';
import { findInvalidLines } from '../sheet/time-sheet-rules';
import { MarloTimeSheetSummaryComponent } from './mlo-time-sheet-summary.component';

@Component({
  selector: 'app-time-sheet-lines',
  imports: [
    DecimalPipe,
    IonButton,
    IonContent,
    IonFooter,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonToolbar,
    MarloDocumentHeaderComponent,
    MarloIconComponent,
    MarloListComponent,
    MarloProblemBarComponent,
    MarloSegmentsComponent,
    MarloTimeSheetSummaryComponent,
    MloDatePipe,
  ],
  templateUrl: './time-sheet-lines.page.html',
})
export class TimeSheetLinesPage {
  private readonly alerts = inject(MarloAlertService);
  private readonly company = inject(MarloCompanyService).currentCompany;
  private readonly contracts = inject(MarloContractService);
  private readonly modals = inject(MarloModalService);
  private readonly sheets = inject(MarloTimeSheetsService);
  private readonly toasts = inject(MarloToastsService);
  private readonly isSamePage = inject(UserContexts).capture().isSamePage;
  private readonly once = skipWhileBusy();
  private readonly employees = storedEmployees();
  private readonly list = viewChild<MarloListComponent<TimeSheetLine>>('list');

  protected readonly timeSheet = this.sheets.currentTimeSheet;
  protected readonly names = employeeNames(this.employees);
  protected readonly invalidLines = computed(() => {
    const sheet = this.timeSheet();
    const employees = this.employees();
    return sheet && employees && !sheet._hasBeenSent ? findInvalidLines(sheet, this.company()!, employees) : [];
  });
  protected readonly problems = computed(() =>
    this.timeSheet()?.lines.length ? [] : [requiredError('At least one Line')],
  );
  protected readonly segments = [
    { value: 'lines', text: 'Lines' },
    { value: 'summary', text: 'Summary' },
  ] as const;
  protected readonly showSegment = signal<'lines' | 'summary'>('lines');

  protected addLine(place: 'before' | 'after'): Promise<void> {
    return this.once(async () => this.editOneByOne(await this.newLine(place)));
  }

  protected openLine(line: TimeSheetLine): Promise<void> {
    return this.once(() => this.editOneByOne(line));
  }

  /** Opens one line after the other, as long as the user wants to add another. */
  private async editOneByOne(first: TimeSheetLine | undefined): Promise<void> {
    for (let line = first; line;) line = await this.edit(line);
  }

  private async newLine(place: 'before' | 'after'): Promise<TimeSheetLine | undefined> {
    const sheet = this.timeSheet()!;
    if (!sheet.employeeId) {
      this.toasts.error('Employee Needed', 'Please select an employee.');
      return undefined;
    }
    const nearest = sheet.lines.at(place === 'before' ? 0 : -1);
    if (nearest) return createNextLine(sheet, nearest, place);
    const contractId = this.company()?.defaultContractId ?? '';
    const mainVariation = await this.contracts.getVariationByNumber(0, contractId);
    return createFirstLine(sheet, await this.contracts.getOne(contractId), mainVariation ? 0 : null);
  }

  /** Opens the editor and applies its result. Returns another line if the user wants to add one. */
  private async edit(line: TimeSheetLine): Promise<TimeSheetLine | undefined> {
    if (!this.isSamePage()) return undefined; // the back key may have closed the sheet meanwhile
    const modal = await this.modals.create({
      component: TimeSheetLinePage,
      componentProps: { timeSheet: this.timeSheet(), line },
    });
    await modal.present();
    const { data: outcome } = await modal.onWillDismiss<LineOutcome>();
    if (!outcome) return undefined;
    if ('isRemoved' in outcome) {
      this.remove(line);
      return undefined;
    }
    const { finished, next } = outcome;
    this.sheets.edit(sheet => putLine(sheet, finished));
    if (line._isNew) this.list()?.showRow(line.uuid);
    if (!next) return undefined;
    await modal.onDidDismiss(); // the next modal opens over the page, not over this one
    return createNextLine(this.timeSheet()!, finished, next);
  }

  protected async deleteLine(line: TimeSheetLine, row: IonItemSliding): Promise<void> {
    await row.close();
    const mayRemove = await this.alerts.ask(
      'Remove Line?',
      html`Are you sure you want to mark this line for deletion?<br /><br />(It won't actually be deleted until you
        <strong>Save</strong> your changes)`,
      'Remove',
      'danger',
    );
    if (mayRemove) this.remove(line);
  }

  private remove({ uuid }: TimeSheetLine): void {
    this.sheets.edit(sheet => {
      const place = sheet.lines.findIndex(line => line.uuid === uuid);
      if (place >= 0) sheet.lines.splice(place, 1);
    });
  }
}
