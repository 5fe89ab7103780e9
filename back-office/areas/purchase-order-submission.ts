import { DefaultCheckedStatus } from '../../src/app/infrastructure/enums/company-parameters.ts';
import { PhotoType, TransactionType } from '../../src/app/infrastructure/enums/documents.ts';
import { ContractType, PurchaseOrderPlantDuration } from '../../src/app/infrastructure/enums/orders.ts';
import {
  base64,
  type BodyOf,
  day,
  either,
  exactly,
  flag,
  listOf,
  money,
  number,
  objectOf,
  oneOf,
  optional,
  orNull,
  price,
  text,
} from '../body.ts';
import { toPence } from '../money.ts';
import { type Question, trueKeys } from '../message.ts';

const lineFields = {
  staffReference: text,
  dueDate: text,
  contractType: orNull(oneOf(ContractType)),
  contractNumber: text,
  voNumber: number,
  itemReference: text,
  lineType: text,
  description: text,
  quantity: number,
  unitOfMeasure: text,
  price,
  discountAsPercentage: number,
  discountAmount: money,
  unitRateDiscount: money,
  vatCode: either(text, number),
  vatAmount: money,
  netTotal: money,
  grossTotal: money,
  text,
  itemPlantHirePeriod: number,
  itemPlantHireQuantity: number,
  itemPlantHireDuration: oneOf(PurchaseOrderPlantDuration),
  contractId: text,
  variationNumber: number,
  id: orNull(either(number, text)),
  rowVersion: orNull(number),
  isDeleted: flag,
  originalOrderedQuantity: optional(orNull(number)),
  originalUnitPrice: optional(number),
  projectId: optional(orNull(number)),
};

const orderFields = {
  staffReference: text,
  documentType: exactly(TransactionType.purchaseOrder),
  documentDate: day,
  documentDueDate: day,
  internalReference: text,
  purchaseOrderNumber: text,
  note: text,
  accountReference: text,
  deliveryAddressReference: text,
  deliveryAddressLine1: text,
  deliveryAddressLine2: text,
  deliveryAddressTown: text,
  deliveryAddressCounty: text,
  deliveryAddressPostCode: text,
  emailRequested: flag,
  emailAddresses: text,
  id: orNull(number),
  rowVersion: orNull(number),
  contractType: orNull(oneOf(ContractType)),
  documentChecked: oneOf(DefaultCheckedStatus),
  details: listOf(lineFields),
};

/** A photo as it is sent with any kind of document. */
export const photoFields = {
  targetFileName: text,
  imageDataFormat: exactly('data:image/jpeg;base64'),
  photo: objectOf({
    photoType: oneOf(PhotoType),
    dateTaken: text,
    imageData: base64,
    selected: exactly(false),
    uuid: exactly(null),
    companyUuid: exactly(null),
    documentUuid: exactly(null),
    documentType: exactly(null),
  }),
  staffReference: text,
  photoType: oneOf(PhotoType),
  documentNumber: text,
  documentPosition: number,
};

export const submissionFields = {
  companyId: number,
  photoData: listOf({ ...photoFields, supplierReference: text }),
  purchaseOrders: listOf(orderFields),
  lastKnownEmployeeAuthLimit: number,
};

export type Submission = BodyOf<typeof submissionFields>;
export type SubmittedOrder = BodyOf<typeof orderFields>;
export type SubmittedLine = BodyOf<typeof lineFields>;

/** Finds wrong totals, and orders that the app should not have sent. */
export function checkSubmission({ body, device: { user }, office }: Question<Submission>): string[] {
  const company = office.companies.find(({ id }) => id === body.companyId);
  if (!company || !user.companyIds.includes(company.id)) return [];
  const { vatRates, purchaseOrders } = office.booksOf(company.id);
  const parameters = company.companyParameters;
  const limit =
    body.lastKnownEmployeeAuthLimit === parameters.purchaseOrderAuthLimit ? parameters.purchaseOrderAuthLimit : 0;
  const usesChecks = parameters.defaultPurchaseOrderCheckedStatus !== DefaultCheckedStatus.unused;

  const faultsOfLine = (line: SubmittedLine): string[] => {
    const [net, vat, gross] = [line.netTotal, line.vatAmount, line.grossTotal].map(toPence) as [number, number, number];
    const rate = vatRates.find(({ vatCode }) => vatCode === Number(line.vatCode))?.vatRatePercentage ?? 0;
    return trueKeys({
      [`net is ${line.netTotal}`]: net !== toPence(line.quantity * Number(line.price)) - toPence(line.discountAmount),
      [`VAT is ${line.vatAmount} on ${line.netTotal} at ${rate} %`]: vat !== toPence((net / 100) * (rate / 100)),
      [`gross is ${line.grossTotal}`]: gross !== net + vat,
      'deleted, though the back office never knew it': line.isDeleted && !line.id,
    }).map(fault => `${line.itemReference}: ${fault}`);
  };

  const faultsOfOrder = (order: SubmittedOrder): string[] => {
    const lines = order.details.filter(({ isDeleted }) => !isDeleted);
    const total = lines.reduce((sum, { grossTotal }) => sum + toPence(grossTotal), 0);
    const isChecked = order.documentChecked === DefaultCheckedStatus.yes;
    // An outdated version is refused anyway. It can lack lines that have been added since.
    const known = purchaseOrders.find(({ id, rowVersion }) => id === order.id && rowVersion === order.rowVersion);
    return [
      ...trueKeys({
        [`raised by ${order.staffReference}`]: order.staffReference !== user.id,
        'no lines': !lines.length,
        'a known line is missing': !!known?.details.some(
          ({ id }) => !order.details.some(line => Number(line.id) === id),
        ),
        'wrong checked status': usesChecks === (order.documentChecked === DefaultCheckedStatus.unused),
        'checked, though over the limit': isChecked && limit > 0 && total > toPence(limit),
        'e-mail without a check':
          order.emailRequested && !isChecked && usesChecks && parameters.checkingPurchaseOrdersAllowed,
      }),
      ...order.details.flatMap(faultsOfLine),
    ].map(fault => `order ${order.purchaseOrderNumber}: ${fault}`);
  };

  return [
    ...trueKeys({
      'no orders': !body.purchaseOrders.length,
      'photos of another order': body.photoData.some(
        photo => body.purchaseOrders[photo.documentPosition]?.purchaseOrderNumber !== photo.documentNumber,
      ),
    }),
    ...body.purchaseOrders.flatMap(faultsOfOrder),
  ];
}
