import { ApprovalDocumentSource } from '../../src/app/infrastructure/enums/approvals.ts';
import { TransactionType } from '../../src/app/infrastructure/enums/documents.ts';
import type { Books } from '../books.ts';
import { daysFromToday, midnight } from '../dates.ts';
import { Refusal } from '../message.ts';
import { roundToPence, toPence } from '../money.ts';
import { itemOf } from './contracts.ts';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-orders.ts';

/** A document that waits for somebody's approval. */
export interface ChainedDocument {
  approveListID: number;
  approveListRowVersion: number;
  transactionType: TransactionType;
  documentSource: ApprovalDocumentSource | null;
  sourceDocumentID: number;
  documentNumber: string;
  documentTotal: number;
  dateCreated: string;
  dueDate: string;
  documentDate: string;
  submitterUserID: string;
  projectNumber: string;
  companyName: string;
  accountReference: string;
  internalReference: string;
  purchaseOrderEmailAddress: string;
  approvalReason: string;
  siteReference: string;
  approvalUsers: ChainUser[];
  lines: ChainedLine[];
}

export interface ChainUser {
  approvalChainUserID: string;
  approvalChainUserName: string;
  approvalLevel: number;
  userApprovalStatus: string;
  userApprovalDate: string;
  userApprovalNote: string;
}

export interface ChainedLine {
  documentDetailID: number;
  description: string;
  itemLineType: string;
  itemLineTypeDescription: string;
  itemDate: string;
  hoursOrQuantity: number;
  unitOfMeasure: string;
  itemCostRate: number;
  itemCostTotal: number;
  contractNumber: string;
  expectedQty: number;
  expectedPrice: number;
  expectedRate: number;
  qtyInvoicedOrOrderedToDate: number;
  costInvoicedOrOrderedToDate: number;
  /** The order that the line is compared with; "0" compares it with the budget. */
  purchaseOrderNumber: string;
  lineRetention: number;
  documentRetention: number;
}

export const noDate = '1899-12-30T00:00:00';

const lineTypes: Record<string, [code: string, name: string]> = {
  L: ['LAB', 'Labour'],
  M: ['MAT', 'Materials'],
  P: ['PLA', 'Plant hire'],
  S: ['SCN', 'Subcontractors'],
};

/** Orders that cost at least this much need approval. */
const approvalThreshold = 1000;

/** Who approves a company's orders, in this order. Nobody approves their own. */
const signatories = ['DHEPWORTH', 'SWHITMORE'];

/** Submits an order for approval if its cost requires it. */
export function submitForApproval(order: PurchaseOrder, submitterUserID: string, books: Books): void {
  const cost = order.details.reduce((sum, line) => sum + costOf(line), 0);
  const users = signatories.filter(user => user !== submitterUserID);
  if (cost < approvalThreshold || !books.employees.some(({ staffReference }) => staffReference === users[0])) return;
  const submission = {
    approveListID: ++books.lastApprovalId,
    submitterUserID,
    approvalReason: 'Over £1,000',
    approvalUsers: chainOf(users, books),
  };
  books.approvals.push(chainOrder(order, submission, books));
}

export function chainOf(users: readonly string[], { employees }: Pick<Books, 'employees'>): ChainUser[] {
  return users.map((user, i) => ({
    approvalChainUserID: user,
    approvalChainUserName: employees.find(({ staffReference }) => staffReference === user)?.name ?? '',
    approvalLevel: i + 1,
    userApprovalStatus: '',
    userApprovalDate: noDate,
    userApprovalNote: '',
  }));
}

type Submission = Pick<ChainedDocument, 'approveListID' | 'submitterUserID' | 'approvalReason' | 'approvalUsers'>;
type RelatedData = Pick<Books, 'contracts' | 'suppliers'>;

export function chainOrder(order: PurchaseOrder, submission: Submission, books: RelatedData): ChainedDocument {
  const supplier = books.suppliers.find(({ accountReference }) => accountReference === order.supplierRef);
  const lines = order.details.map(line => lineOf(line, books));
  return {
    approveListRowVersion: 1,
    transactionType: TransactionType.purchaseOrder,
    documentSource: ApprovalDocumentSource.purchaseOrder,
    sourceDocumentID: order.id,
    documentNumber: order.poNumber,
    documentTotal: roundToPence(order.details.reduce((sum, line) => sum + costOf(line) + line.itemVatTotal, 0)),
    dateCreated: midnight(daysFromToday(0)),
    dueDate: midnight(order.headerDueDate.slice(0, 10)),
    documentDate: midnight(order.poDate.slice(0, 10)),
    projectNumber: order.details[0]?.contractNumber ?? '',
    companyName: supplier?.name ?? '',
    accountReference: order.supplierRef,
    internalReference: order.internalRef,
    purchaseOrderEmailAddress: order.emailAddress || (supplier?.emailAddress ?? ''),
    siteReference: order.siteReference,
    lines,
    ...submission,
  };
}

/** What a line costs without VAT, in pounds. */
export function costOf({ quantityOrdered, itemCostRate, itemDiscountTotal }: PurchaseOrderLine): number {
  return (toPence(quantityOrdered * itemCostRate) - toPence(itemDiscountTotal)) / 100;
}

function lineOf(line: PurchaseOrderLine, books: Pick<Books, 'contracts'>): ChainedLine {
  const item = itemOf(line, books);
  const cost = costOf(line);
  const [itemLineType, itemLineTypeDescription] = lineTypes[line.itemLineType] ?? ['', ''];
  return {
    documentDetailID: line.id,
    description: line.description,
    itemLineType,
    itemLineTypeDescription,
    itemDate: midnight(line.itemDueDate.slice(0, 10)),
    hoursOrQuantity: line.quantityOrdered,
    unitOfMeasure: line.units,
    itemCostRate: line.itemCostRate,
    itemCostTotal: cost,
    contractNumber: line.contractNumber,
    expectedQty: item?.estimatedTotalQuantity ?? 0,
    expectedPrice: item?.estimatedTotalCost ?? 0,
    expectedRate: item?.costRate ?? 0,
    qtyInvoicedOrOrderedToDate: Math.max(item?.previousQty ?? 0, line.quantityOrdered),
    costInvoicedOrOrderedToDate: Math.max(item?.previousCost ?? 0, cost),
    purchaseOrderNumber: '0',
    lineRetention: 0,
    documentRetention: 0,
  };
}

const hasSigned = ({ userApprovalStatus }: ChainUser) => userApprovalStatus !== '';
const isFinal = ({ userApprovalStatus }: ChainUser) => userApprovalStatus === 'Final Approval';
const isRejection = ({ userApprovalStatus }: ChainUser) => userApprovalStatus === 'Rejected';

/** Who acts next: an approver, or the submitter once the document has been approved or rejected. */
export function nextApprovers({ approvalUsers, submitterUserID }: ChainedDocument): string[] {
  const next = approvalUsers.find(user => !hasSigned(user));
  const isDecided = approvalUsers.some(user => isFinal(user) || isRejection(user));
  return [next && !isDecided ? next.approvalChainUserID : submitterUserID];
}

/** Records a user's decision. Documents other than orders leave the list once they are fully approved. */
export function sign(document: ChainedDocument, userId: string, status: string, note: string, books: Books): void {
  const user = document.approvalUsers.find(({ approvalChainUserID }) => approvalChainUserID === userId);
  if (!user || !nextApprovers(document).includes(userId) || hasSigned(user))
    throw new Refusal(`Comments=${document.documentNumber} is not waiting for you`);
  user.userApprovalStatus = status;
  user.userApprovalDate = new Date().toISOString();
  user.userApprovalNote = note;
  document.approveListRowVersion++;
  const isApproved = document.approvalUsers.some(isFinal) || document.approvalUsers.every(hasSigned);
  if (isApproved && status !== 'Rejected' && document.transactionType !== TransactionType.purchaseOrder)
    removeFromChain(document, books);
}

export function hasBeenApproved({ approvalUsers }: ChainedDocument): boolean {
  return approvalUsers.some(isFinal) || (approvalUsers.every(hasSigned) && !approvalUsers.some(isRejection));
}

export function removeFromChain(document: ChainedDocument, books: Books): void {
  books.approvals = books.approvals.filter(other => other !== document);
}

/** Whether an order is awaiting approval, and so must be recalled before it is sent again. */
export function isInChain(order: PurchaseOrder, { approvals }: Books): boolean {
  return approvals.some(
    ({ documentSource, sourceDocumentID }) =>
      documentSource === ApprovalDocumentSource.purchaseOrder && sourceDocumentID === order.id,
  );
}
