import { computed, inject, Service } from '@angular/core';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { DocumentType, TabsMode } from '../../../infrastructure/enums/documents';
import { withChanges } from '../../../infrastructure/utils/changes';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import type { DocumentChanges } from '../../../services/document/open-document';
import { type DocumentDescription, TabbedDocumentEditor } from '../../../services/document/tabbed-document-editor';
import { MarloEmployeeService } from '../../../services/reference/marlo-employee.service';
import { LineFactsLoader } from './line-facts';
import { calculateWeekNumber } from './tax-week';
import { TimeSheet } from './time-sheet';
import { reassigned } from './time-sheet-line-changes';
import { findObstacle } from './time-sheet-rules';
import { TimeSheetStore } from './time-sheet-store';

/** The time sheet open in the document tabs. */
@Service()
export class MarloTimeSheetsService extends TabbedDocumentEditor<TimeSheet> {
  private readonly companies = inject(MarloCompanyService);
  private readonly user = inject(MarloIdentityService).userEmployeeRecord;
  private readonly employees = inject(MarloEmployeeService);
  private readonly lineFacts = inject(LineFactsLoader);
  protected readonly store = inject(TimeSheetStore);

  readonly currentTimeSheet = computed(() => {
    const sheet = this.current();
    return sheet && this.withDerivedValues(sheet);
  });

  /** A new sheet, neither stored nor open. Opening it makes the user its employee. */
  create(): TimeSheet {
    const { uuid, defaultTimeSheetCheckedStatus } = this.companies.currentCompany()!;
    return withChanges(new TimeSheet(), {
      companyUuid: uuid,
      documentChecked: defaultTimeSheetCheckedStatus === DefaultCheckedStatus.yes,
    });
  }

  async openTabs(sheet: TimeSheet): Promise<void> {
    await this.setCurrent(await this.store.reread(sheet));
    await this.tabs.open(TabsMode.timeSheets, this.document);
  }

  /** Assigns the sheet to another employee and, unless the company allows gang sheets, its lines at the new rates. */
  async changeEmployee(employeeId: string): Promise<void> {
    const isOfGang = this.companies.currentCompany()!.gangTimeSheetsAllowed;
    const worker = isOfGang ? null : await this.employees.getOne(employeeId);
    const items = await this.lineFacts.itemsOf(worker ? this.current()!.lines : []);
    this.edit(sheet => {
      sheet.employeeId = employeeId;
      if (worker) sheet.lines = sheet.lines.map(line => reassigned(line, worker, items.get(line.uuid) ?? []));
    });
  }

  protected describe({ weekNumber, note }: TimeSheet): DocumentDescription {
    return {
      kind: 'Time Sheet',
      title: weekNumber ? `Week ${weekNumber}` : undefined,
      note: { label: 'Time Sheet Note', text: note, limit: 25_000 },
      photosType: DocumentType.timeSheet,
    };
  }

  protected writeNote(sheet: TimeSheet, { note = sheet.note }: DocumentChanges): void {
    sheet.note = note;
  }

  /** A new sheet gets its employee late if the user opened it before the employees had been downloaded. */
  protected override withDerivedValues(sheet: TimeSheet): TimeSheet {
    return withChanges(sheet, {
      weekNumber: calculateWeekNumber(sheet.date),
      employeeId: sheet.employeeId || (sheet._isNew && this.user()?.uuid) || '',
    });
  }

  protected async mayBeSaved(sheet: TimeSheet): Promise<boolean> {
    const employees = await this.employees.getAllWithPayCodes();
    const isClashing = await this.store.checkForClash(sheet);
    const obstacle = findObstacle(sheet, this.companies.currentCompany()!, employees, isClashing);
    if (obstacle) this.toasts.error("Something's Not Right", obstacle);
    return !obstacle;
  }

  protected tellSaved(): void {
    this.toasts.success('Time Sheet saved!');
  }
}
