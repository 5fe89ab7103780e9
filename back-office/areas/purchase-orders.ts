import { DefaultCheckedStatus } from '../../src/app/infrastructure/enums/company-parameters.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import type { ContractType, PurchaseOrderPlantDuration } from '../../src/app/infrastructure/enums/orders.ts';
import { number, optional, text } from '../body.ts';
import type { Books } from '../books.ts';
import { add, roundToPence } from '../money.ts';
import { type Area, bareRefusal, message, Refusal } from '../message.ts';
import { costOf, isInChain, submitForApproval } from './approval-chains.ts';
import { itemOf } from './contracts.ts';
import { deliverableOrders } from './deliverable-orders.ts';
import {
  checkSubmission,
  submissionFields,
  type SubmittedLine,
  type SubmittedOrder,
} from './purchase-order-submission.ts';

export interface PurchaseOrder {
  id: number;
  poNumber: string;
  poDate: string;
  headerDueDate: string;
  internalRef: string;
  supplierRef: string;
  siteReference: string;
  siteAddress1: string;
  siteAddress2: string;
  siteTown: string;
  siteCounty: string;
  sitePostcode: string;
  emailAddress: string;
  documentChecked: boolean;
  isInvoiced?: boolean;
  note: string;
  rowVersion: number;
  contractType: ContractType | null;
  details: PurchaseOrderLine[];
}

export interface PurchaseOrderLine {
  id: number;
  itemDueDate: string;
  contractNumber: string;
  voNumber: number;
  itemRef: string;
  description: string;
  units: string;
  quantityOrdered: number;
  quantityDelivered?: number;
  itemPlantDuration: PurchaseOrderPlantDuration;
  plantHireQuantity: number;
  itemCostRate: number;
  itemDiscountPercentage: number;
  itemDiscountTotal: number;
  itemPurchaseVatCode: number;
  itemLineType: string;
  itemVatTotal: number;
  text: string;
  rowVersion: number;
  contractType: ContractType | null;
}

export const purchaseOrdersArea: Area = {
  [Endpoint.getNextPurchaseOrderNumber]: message({ companyId: number }, ({ body, device, office }) => {
    const books = office.booksFor(device.user, body.companyId);
    return { poNumber: reserveNumber(books) };
  }),

  /** Only the last number can be released. The next order then gets it. */
  [Endpoint.releasePurchaseOrderNumber]: message(
    { companyId: number, poNumber: text },
    ({ body: { companyId, poNumber }, device, office }) => {
      const books = office.booksFor(device.user, companyId);
      const rolledBack = Number(poNumber) === books.lastOrderNumber && !orderWith(poNumber, books);
      if (rolledBack) books.lastOrderNumber--;
      return { rolledBack, statusMessage: '' };
    },
  ),

  /** One order in full, or all orders with what is needed to record deliveries. */
  [Endpoint.getPurchaseOrders]: message(
    { companyId: number, purchaseOrderId: optional(number) },
    ({ body: { companyId, purchaseOrderId }, device, office }) => {
      const { id, companyParameters } = office.companyFor(device.user, companyId);
      const books = office.booksOf(id);
      if (purchaseOrderId === undefined) return { purchaseOrders: deliverableOrders(books, companyParameters) };
      return { purchaseOrders: books.purchaseOrders.filter(order => order.id === purchaseOrderId) };
    },
  ),

  /** Accepts all orders or none. */
  [Endpoint.sendPurchaseOrderOutbox]: message(
    submissionFields,
    ({ body, device, office }) => {
      const { id, companyParameters } = office.companyFor(device.user, body.companyId);
      const books = office.booksOf(id);
      const newLimit = companyParameters.purchaseOrderAuthLimit;
      if (body.lastKnownEmployeeAuthLimit !== newLimit) return bareRefusal('auth limit changed', { newLimit });
      const isOutdated = body.purchaseOrders.some(({ details }) => details.some(line => estimateDiffers(line, books)));
      if (isOutdated) return bareRefusal('estimate differs');

      refuseUnlessNew(body.purchaseOrders, books, companyParameters.generatePurchaseOrderNumbers);
      for (const order of body.purchaseOrders)
        submitForApproval(accept(order, books), device.user.settings.staffReference, books);
      return {
        emailStates: body.purchaseOrders
          .filter(({ emailRequested }) => emailRequested)
          .map(({ purchaseOrderNumber, emailAddresses }) => ({
            purchaseOrderNumber,
            success: arrives(emailAddresses),
          })),
      };
    },
    checkSubmission,
  ),
};

function reserveNumber(books: Books): number {
  do books.lastOrderNumber++;
  while (orderWith(String(books.lastOrderNumber), books));
  return books.lastOrderNumber;
}

function orderWith(poNumber: string, { purchaseOrders }: Books): PurchaseOrder | undefined {
  return purchaseOrders.find(order => order.poNumber === withTenDigits(poNumber));
}

function withTenDigits(poNumber: string): string {
  return poNumber.padStart(10, '0');
}

/** Whether the estimate has changed since the app downloaded the one that this line is based on. */
function estimateDiffers(line: SubmittedLine, books: Books): boolean {
  const item = itemOf({ ...line, itemRef: line.itemReference }, books);
  return (
    line.originalUnitPrice !== undefined &&
    (item?.costRate !== line.originalUnitPrice ||
      (item.estimatedTotalQuantity ?? 0) !== (line.originalOrderedQuantity ?? 0))
  );
}

/** Refuses missing and duplicate numbers, outdated versions, and orders that are awaiting approval. */
function refuseUnlessNew(orders: SubmittedOrder[], books: Books, givesNumbers: boolean): void {
  const numbers = new Set<string>();
  for (const { id, rowVersion, purchaseOrderNumber } of orders) {
    const name = `Purchase Order ${purchaseOrderNumber}`;
    const former = books.purchaseOrders.find(order => order.id === id);
    const namesake = orderWith(purchaseOrderNumber, books);
    if (id && !former) throw new Refusal(`${name} no longer exists`);
    if (former && former.rowVersion !== rowVersion) throw new Refusal(`${name} has been changed by another user`);
    if (former && isInChain(former, books)) throw new Refusal(`${name} is waiting for approval: recall it first`);
    if (!purchaseOrderNumber && givesNumbers) continue;
    if (!purchaseOrderNumber) throw new Refusal('A Purchase Order has no number');
    if ((namesake && namesake !== former) || numbers.has(purchaseOrderNumber))
      throw new Refusal(`${name} already exists`);
    numbers.add(purchaseOrderNumber);
  }
}

/** Stores the order, replacing its previous version if there is one, and updates the used estimates. */
function accept(submitted: SubmittedOrder, books: Books): PurchaseOrder {
  const former = books.purchaseOrders.find(({ id }) => id === submitted.id);
  const order = orderOf(submitted, former, books);
  for (const line of former?.details ?? []) book(line, -1, books);
  for (const line of order.details) book(line, 1, books);
  if (former) return Object.assign(former, order);
  books.purchaseOrders.push(order);
  return order;
}

function orderOf(submitted: SubmittedOrder, former: PurchaseOrder | undefined, books: Books): PurchaseOrder {
  const id = former?.id ?? (books.purchaseOrders.at(-1)?.id ?? 9000) + 1;
  const rowVersion = (former?.rowVersion ?? 0) + 1;
  return {
    id,
    poNumber: withTenDigits(submitted.purchaseOrderNumber || String(reserveNumber(books))),
    poDate: submitted.documentDate,
    headerDueDate: submitted.documentDueDate,
    internalRef: submitted.internalReference,
    supplierRef: submitted.accountReference,
    siteReference: submitted.deliveryAddressReference,
    siteAddress1: submitted.deliveryAddressLine1,
    siteAddress2: submitted.deliveryAddressLine2,
    siteTown: submitted.deliveryAddressTown,
    siteCounty: submitted.deliveryAddressCounty,
    sitePostcode: submitted.deliveryAddressPostCode,
    emailAddress: submitted.emailAddresses,
    documentChecked: submitted.documentChecked === DefaultCheckedStatus.yes,
    note: submitted.note,
    rowVersion,
    contractType: submitted.contractType,
    details: submitted.details
      .filter(({ isDeleted }) => !isDeleted)
      .map((line, i) => ({
        id: Number(line.id) || (id * 100 + rowVersion) * 1000 + i,
        itemDueDate: line.dueDate,
        contractNumber: line.contractNumber,
        voNumber: line.voNumber,
        itemRef: line.itemReference,
        description: line.description,
        units: line.unitOfMeasure,
        quantityOrdered: line.quantity,
        quantityDelivered: former?.details.find(({ id }) => id === Number(line.id))?.quantityDelivered ?? 0,
        itemPlantDuration: line.itemPlantHireDuration,
        plantHireQuantity: line.itemPlantHireQuantity,
        itemCostRate: Number(line.price),
        itemDiscountPercentage: line.discountAsPercentage,
        itemDiscountTotal: Number(line.discountAmount),
        itemPurchaseVatCode: Number(line.vatCode),
        itemLineType: line.lineType,
        itemVatTotal: Number(line.vatAmount),
        text: line.text,
        rowVersion,
        contractType: line.contractType,
      })),
  };
}

/** Counts a line against the estimate of its cost item, or takes it off again. */
function book(line: PurchaseOrderLine, sign: 1 | -1, books: Books): void {
  const item = itemOf(line, books);
  if (!item) return;
  item.previousQty = add(item.previousQty, sign * line.quantityOrdered);
  item.previousCost = roundToPence((item.previousCost ?? 0) + sign * costOf(line));
}

/** Mail to addresses that end in ".invalid" can't be delivered. */
function arrives(emailAddresses: string): boolean {
  return emailAddresses.trim() !== '' && !/\.invalid\b/.test(emailAddresses);
}
