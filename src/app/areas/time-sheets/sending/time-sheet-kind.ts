import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Company } from '../../../services/account/company';
import { timeSheets } from '../../../services/outbox/document-families';
import {
  type CannotSend,
  DocumentKind,
  movedByHand,
  type OutboxItem,
  type SendOutcome,
} from '../../../services/outbox/document-kind';
import { MarloEmployeeService } from '../../../services/reference/marlo-employee.service';
import { MarloTimeSheetsService } from '../sheet/marlo-time-sheets.service';
import type { TimeSheet } from '../sheet/time-sheet';
import { TimeSheetStore } from '../sheet/time-sheet-store';
import { TimeSheetRequest } from './time-sheet-request';

/** Time sheets in the outbox. */
@Service()
export class TimeSheetKind extends DocumentKind<TimeSheet> {
  private readonly employees = inject(MarloEmployeeService);
  private readonly request = inject(TimeSheetRequest);
  private readonly sheets = inject(MarloTimeSheetsService);
  protected readonly store = inject(TimeSheetStore);

  readonly family = timeSheets;
  readonly endpoint = Endpoint.sendTimeSheetOutbox;

  async list(sent: boolean): Promise<OutboxItem<TimeSheet>[]> {
    const [employees, sheets] = await Promise.all([this.employees.getAll(), this.store.getAll({ sent })]);
    const names = new Map(employees.map(({ uuid, name }) => [uuid, name]));
    return sheets.map(sheet => ({
      document: sheet,
      heading: `Week ${sheet.weekNumber}`,
      lines: [names.get(sheet.employeeId) ?? sheet.employeeId, this.dateText(sheet.date)],
      remarks: sheet._wasMovedManually ? [movedByHand] : [],
    }));
  }

  open(sheet: TimeSheet): Promise<void> {
    return this.sheets.openTabs(sheet);
  }

  override prepare(sheets: readonly TimeSheet[], isAlone: boolean): Promise<readonly TimeSheet[] | undefined> {
    if (sheets.every(({ lines }) => lines.length)) return super.prepare(sheets, isAlone);
    this.toasts.error("Can't Send", `${isAlone ? 'This Time Sheet' : 'One or more Time Sheets'} has no Lines`);
    return Promise.resolve(undefined);
  }

  createRequest(sheets: readonly TimeSheet[], company: Company): Promise<object | CannotSend> {
    return this.request.create(sheets, company);
  }

  override tellOutcome(sheet: TimeSheet, outcome: SendOutcome): void {
    const isUnexplained = !outcome.isSent && !outcome.isTold && !outcome.isAdvice;
    super.tellOutcome(
      sheet,
      isUnexplained ? { ...outcome, reason: 'An unknown error occurred sending that Time Sheet' } : outcome,
    );
  }
}
