import { DefaultCheckedStatus } from '../../src/app/infrastructure/enums/company-parameters.ts';
import { PhotoType, TransactionType } from '../../src/app/infrastructure/enums/documents.ts';
import { ContractType } from '../../src/app/infrastructure/enums/orders.ts';
import { type BodyOf, day, exactly, listOf, number, oneOf, orNull, text, time } from '../body.ts';
import { type Question, trueKeys } from '../message.ts';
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

  const faultsOfSheet = ({
    staffReference,
    timeSheetReference,
    details,
    documentChecked,
  }: SubmittedSheet): string[] => {
    const isOfGang = details.some(({ detailLineStaffReference }) => detailLineStaffReference !== staffReference);
    return [
      ...trueKeys({
        'no lines': !details.length,
        'no reference': !timeSheetReference.trim(),
        'wrong checked status': usesChecks === (documentChecked === DefaultCheckedStatus.unused),
        'hours of a gang': isOfGang && !parameters.gangTimeSheetsAllowed,
      }),
      ...details.flatMap(faultsOfLine),
    ].map(fault => `time sheet ${timeSheetReference}: ${fault}`);
  };

  const isMisplaced = ({ documentPosition, documentNumber, photoType }: Submission['photoData'][number]) =>
    body.timeSheets[documentPosition]?.timeSheetReference !== documentNumber || photoType !== PhotoType.timeSheet;
  return [
    ...trueKeys({
      'no time sheets': !body.timeSheets.length,
      'photos of another document': body.photoData.some(isMisplaced),
    }),
    ...body.timeSheets.flatMap(faultsOfSheet),
  ];
}

function faultsOfLine({ hours, labourRate, paymentType, lineTotal, itemReference }: SubmittedLine): string[] {
  const total = wagesInPence(hours, paymentType === 'D' ? -labourRate : labourRate) / 100;
  return trueKeys({
    'no hours': hours <= 0,
    [`${hours} hours at ${labourRate} are ${lineTotal}`]: lineTotal !== total,
  }).map(fault => `${itemReference}: ${fault}`);
}
