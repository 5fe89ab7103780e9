import { inject, Service } from '@angular/core';
import { PhotoType } from '../../../infrastructure/enums/documents';
import { localDay } from '../../../infrastructure/utils/dates';
import type { Company } from '../../../services/account/company';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import { createRequestPhotos } from '../../../services/document/request-photo';
import { CannotSend } from '../../../services/outbox/document-kind';
import { MarloEmployeeService } from '../../../services/reference/marlo-employee.service';
import type { TimeSheet } from '../sheet/time-sheet';
import { createTimeSheetSubmission, type StaffReferences } from './time-sheet-submission';

/** Builds the request that sends time sheets to the back office. */
@Service()
export class TimeSheetRequest {
  private readonly attachments = inject(MarloAttachmentService);
  private readonly employees = inject(MarloEmployeeService);

  async create(sheets: readonly TimeSheet[], company: Company) {
    const employees = await this.employees.getAll();
    const staffReferences = new Map(employees.map(({ uuid, staffReference }) => [uuid, staffReference]));
    const gap = sheets.map(sheet => findGap(sheet, staffReferences)).find(found => found);
    if (gap) return new CannotSend(gap);

    const photoData = [];
    for (const [documentPosition, sheet] of sheets.entries()) {
      const photos = createRequestPhotos(await this.attachments.getForDocument(sheet.uuid), {
        staffReference: staffReferences.get(sheet.employeeId)!,
        photoType: PhotoType.timeSheet,
        documentNumber: sheet.description,
        documentPosition,
      });
      photoData.push(...photos);
    }
    const { id: companyId, defaultTimeSheetCheckedStatus } = company;
    return {
      companyId,
      photoData,
      timeSheets: sheets.map(sheet => createTimeSheetSubmission(sheet, defaultTimeSheetCheckedStatus, staffReferences)),
    };
  }
}

/** Why payroll couldn't use the sheet: an employee may have left, and older versions stored sheets without dates. */
function findGap({ description, employeeId, date, lines }: TimeSheet, staff: StaffReferences): string | undefined {
  const sheet = `Time Sheet ${description}`;
  const workers = lines.map(line => line.employeeId).filter(worker => worker);
  if (![employeeId, ...workers].every(worker => staff.has(worker)))
    return `${sheet} names an Employee who is not in your company's list. Please choose another.`;
  if (![date, ...lines.map(line => line.date)].every(day => localDay(day)))
    return `${sheet} or one of its Lines has no Date.`;
  return undefined;
}
