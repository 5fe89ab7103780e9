import { Service } from '@angular/core';
import { DocumentStore } from '../../../services/document/document-store';
import { readUsage, type UsageByItem } from '../../../services/reference/estimates';
import { type TimeSheet, timeSheetLineTable, timeSheetTable } from './time-sheet';

/** The current company's time sheets on the device. */
@Service()
export class TimeSheetStore extends DocumentStore<TimeSheet> {
  protected readonly table = timeSheetTable;
  protected readonly children = { lines: timeSheetLineTable };
  readonly savedMarks = { _isDirty: false, _isNew: false };

  /** Whether another unsent sheet has the same employee and week, of whatever tax year. */
  async checkForClash({ uuid, weekNumber, employeeId }: TimeSheet): Promise<boolean> {
    if (!weekNumber) return false;
    const rows = await this.database.executeSQL(
      `SELECT 1 FROM ${timeSheetTable.name}
      WHERE hasBeenSent = 0 AND weekNumber = ? AND employeeId = ? AND uuid <> ? LIMIT 1`,
      [weekNumber, employeeId, uuid],
    );
    return rows.length > 0;
  }

  /** Hours and totals of the company's other unsent sheets, for each cost item of a variation. */
  async getUsageByOtherSheets(
    { uuid, companyUuid }: TimeSheet,
    contractId: string,
    variationNumber: number | null,
  ): Promise<UsageByItem> {
    const rows = await this.database.executeSQL(
      `SELECT itemReference, TOTAL(hours) AS quantity, TOTAL(total) AS cost
      FROM ${timeSheetLineTable.name}
      WHERE contractId = ? AND variationNumber = ? AND timeSheetUuid IN (
        SELECT uuid FROM ${timeSheetTable.name} WHERE companyUuid = ? AND hasBeenSent = 0 AND uuid <> ?)
      GROUP BY itemReference`,
      [contractId, variationNumber, companyUuid, uuid],
    );
    return readUsage(rows);
  }
}
