import { DefaultCheckedStatus } from '../../src/app/infrastructure/enums/company-parameters.ts';
import { PhotoType, TransactionType } from '../../src/app/infrastructure/enums/documents.ts';
import { ContractType } from '../../src/app/infrastructure/enums/orders.ts';
import { type BodyOf, day, exactly, listOf, number, oneOf, orNull, text, time } from '../body.ts';
import type { Question } from '../message.ts';
import { wagesInPence } from '../money.ts';
import { photoFields } from './purchase-order-submission.ts';

const lineFields = {
  detailLineStaffReference: text,
  detailLineDate: day,
  contractNumber: text,
  voNumber: number,
  itemReference: text,
  lineType: text,
  description: text,
  hours: number,
  payrollPaymentCode: number,
  labourRate: number,
  text,
  contractType: orNull(oneOf(ContractType)),
  paymentType: oneOf({ payment: 'P', deduction: 'D' } as const),
  lineTotal: orNull(number),
  startTime: time,
  endTime: time,
};

const sheetFields = {
  staffReference: text,
  documentDate: day,
  internalReference: text,
  timeSheetReference: text,
  note: text,
  documentType: exactly(TransactionType.timeSheet),
  details: listOf(lineFields),
  documentChecked: oneOf(DefaultCheckedStatus),
};

export const submissionFields = {
  companyId: number,
  photoData: listOf(photoFields),
  timeSheets: listOf(sheetFields),
};

export type Submission = BodyOf<typeof submissionFields>;
export type SubmittedSheet = BodyOf<typeof sheetFields>;
export type SubmittedLine = BodyOf<typeof lineFields>;

/** Finds wrong totals, and time sheets that the app should not have sent. */
export function checkSubmission({ body, device: { user }, office }: Question<Submission>): string[] {
  const company = office.companies.find(({ id }) => id === body.companyId);
  if (!company || !user.companyIds.includes(company.id)) return [];
  const { companyParameters: parameters } = company;
  const usesChecks = parameters.defaultTimeSheetCheckedStatus !== DefaultCheckedStatus.unused;

  const faultsOfSheet = (sheet: SubmittedSheet): string[] => {
    const { staffReference, details, documentChecked } = sheet;
    return [
      ...(details.length ? [] : ['no lines']),
      ...(sheet.timeSheetReference.trim() ? [] : ['no reference']),
      ...(usesChecks === (documentChecked === DefaultCheckedStatus.unused) ? ['wrong checked status'] : []),
      ...(parameters.gangTimeSheetsAllowed ||
      details.every(({ detailLineStaffReference }) => detailLineStaffReference === staffReference)
        ? []
        : ['hours of a gang']),
      ...details.flatMap(faultsOfLine),
    ].map(fault => `time sheet ${sheet.timeSheetReference}: ${fault}`);
  };

  const isMisplaced = ({ documentPosition, documentNumber, photoType }: Submission['photoData'][number]) =>
    body.timeSheets[documentPosition]?.timeSheetReference !== documentNumber || photoType !== PhotoType.timeSheet;
  return [
    ...(body.timeSheets.length ? [] : ['no time sheets']),
    ...(body.photoData.some(isMisplaced) ? ['photos of another document'] : []),
    ...body.timeSheets.flatMap(faultsOfSheet),
  ];
}

function faultsOfLine({ hours, labourRate, paymentType, lineTotal, itemReference }: SubmittedLine): string[] {
  const total = wagesInPence(hours, paymentType === 'D' ? -labourRate : labourRate) / 100;
  return [
    ...(hours > 0 ? [] : ['no hours']),
    ...(lineTotal === total ? [] : [`${hours} hours at ${labourRate} are ${lineTotal}`]),
  ].map(fault => `${itemReference}: ${fault}`);
}
