import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { TransactionType } from '../../../infrastructure/enums/documents';
import { localDay } from '../../../infrastructure/utils/dates';
import type { TimeSheet, TimeSheetLine } from '../sheet/time-sheet';

/** The staff references that payroll uses, by the `uuid` of the employee. */
export type StaffReferences = ReadonlyMap<string, string>;

/** The payload of a time sheet. The back office relies on the order of the fields. */
export function createTimeSheetSubmission(
  sheet: TimeSheet,
  checkedDefault: DefaultCheckedStatus,
  staffReferences: StaffReferences,
) {
  const { unused, yes, no } = DefaultCheckedStatus;
  return {
    staffReference: inCapitals(staffReferences.get(sheet.employeeId)),
    documentDate: localDay(sheet.date),
    internalReference: sheet.internalReference,
    timeSheetReference: sheet.description,
    note: sheet.note,
    documentType: TransactionType.timeSheet,
    details: sheet.lines.map(line => createSubmissionLine(line, staffReferences)),
    documentChecked: checkedDefault === unused ? unused : sheet.documentChecked ? yes : no,
  };
}

function createSubmissionLine(line: TimeSheetLine, staffReferences: StaffReferences) {
  return {
    detailLineStaffReference: inCapitals(staffReferences.get(line.employeeId)),
    detailLineDate: localDay(line.date),
    contractNumber: line.contractNumber,
    voNumber: line.variationNumber ?? 0,
    itemReference: line.itemReference ?? '',
    lineType: line.lineType,
    description: line.description,
    hours: line.hours ?? 0,
    payrollPaymentCode: line.payCode ?? 0,
    labourRate: line.rate ?? 0,
    text: line.text,
    contractType: line.contractType,
    paymentType: line.paymentType,
    lineTotal: line.total,
    startTime: line.startTime,
    endTime: line.endTime,
  };
}

function inCapitals(staffReference = ''): string {
  return staffReference.toLocaleUpperCase();
}
