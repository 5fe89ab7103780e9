import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import type { Books } from '../books.ts';
import { type Area, message, Refusal } from '../message.ts';
import { add, roundToPence } from '../money.ts';
import { type ItemReference, itemOf } from './contracts.ts';
import { checkSubmission, submissionFields, type SubmittedLine, type SubmittedSheet } from './time-sheet-submission.ts';

/** Stored exactly as received. */
export type TimeSheet = SubmittedSheet;

export const timeSheetsArea: Area = {
  /** Accepts all time sheets or none. */
  [Endpoint.sendTimeSheetOutbox]: message(
    submissionFields,
    ({ body, device, office }) => {
      const books = office.booksFor(device.user, body.companyId);
      for (const sheet of body.timeSheets) refuseUnlessKnown(sheet, books);
      for (const { details } of body.timeSheets) for (const line of details) book(line, itemFor(line, books)!);
      books.timeSheets.push(...body.timeSheets);
      return { statusMessage: '' };
    },
    checkSubmission,
  ),
};

/** Staff, pay codes and cost items may have changed in the office since the device last asked. */
function refuseUnlessKnown(sheet: SubmittedSheet, books: Books): void {
  const employeeOf = (reference: string) => {
    const employee = books.employees.find(({ staffReference }) => staffReference.toUpperCase() === reference);
    if (!employee) throw new Refusal(`${reference} is not on the staff`);
    return employee;
  };
  employeeOf(sheet.staffReference);
  for (const line of sheet.details) {
    const { paymentsAndDeductions, name } = employeeOf(line.detailLineStaffReference);
    const hasPayCode = paymentsAndDeductions.some(
      ({ PayCode, Deduction }) => PayCode === line.payrollPaymentCode && Deduction === (line.paymentType === 'D'),
    );
    if (paymentsAndDeductions.length && !hasPayCode)
      throw new Refusal(`${name} has no pay code ${line.payrollPaymentCode} of this kind`);
    if (!itemFor(line, books)?.allowTimeSheetPostings)
      throw new Refusal(`Contract ${line.contractNumber} takes no hours on ${line.itemReference}`);
  }
}

/** Counts a line against the estimate of its cost item. */
function book({ hours, lineTotal }: SubmittedLine, item: ItemReference): void {
  item.previousQty = add(item.previousQty, hours);
  item.previousCost = roundToPence((item.previousCost ?? 0) + (lineTotal ?? 0));
}

function itemFor(line: SubmittedLine, books: Books): ItemReference | undefined {
  return itemOf({ ...line, itemRef: line.itemReference }, books);
}
