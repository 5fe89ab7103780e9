import { immerable } from 'immer';
import { code, number, orNone, Table, text } from '../../../infrastructure/database/table';
import { ApprovalDocumentSource } from '../../../infrastructure/enums/approvals';
import { TableName } from '../../../infrastructure/enums/table-name';
import { dateOrNone } from '../../../services/reference/date-or-none';
import type { ApprovalDocumentLine } from './approval-document-line';

/** A document in one of the back office's approval chains. */
export class Approval {
  static readonly [immerable] = true;
  uuid = '';
  companyUuid = '';
  approvalDate: string | null = null;
  approvedBy = '';
  approvalStatus = '';
  /** As formatted by the back office: only some types of document have a total in pounds. */
  documentTotal = '';
  /** When it was submitted. */
  dateCreated: string | null = null;
  dueDate: string | null = null;
  documentDate: string | null = null;
  projectID = 0;
  submitterUserID = '';
  projectNumber = '';
  documentNumber = '';
  companyName = '';
  accountReference = '';
  transactionType = '';
  /** Identifies the document in the back office, together with `documentSource`. */
  sourceDocumentID = 0;
  documentSource: ApprovalDocumentSource | null = null;
  /** Increases with every change. The back office refuses decisions based on an older version. */
  approveListRowVersion = 0;
  approveListID = 0;
  internalReference = '';
  purchaseOrderEmailAddress = '';
  /** The users whose action is awaited, separated by commas. */
  nextApprovers = '';
  approvalReason = '';
  siteReference = '';
  estimatedQty = '';
  estimatedCost = '';
  /** Everybody in the chain, in their order. */
  approvalUsers: ApprovalUser[] = [];
  /** Only loaded when the document is opened. */
  details: ApprovalDocumentLine[] = [];

  get nextActions(): string[] {
    return this.nextApprovers ? this.nextApprovers.split(',').map(user => user.trim()) : [];
  }

  get isCurrency(): boolean {
    const { purchaseOrder, timeSheet, purchaseInvoice } = ApprovalDocumentSource;
    return ([purchaseOrder, timeSheet, purchaseInvoice] as unknown[]).includes(this.documentSource);
  }
}

/** A user whose decision a document needs. */
export class ApprovalUser {
  static readonly [immerable] = true;
  approvalUuid = '';
  companyUuid = '';
  approvalChainUserID = '';
  approvalChainUserName = '';
  approvalLevel = 0;
  approveUserID = 0;
  approveUserRowVersion = 0;
  /** The decision; empty while there is none. */
  userApprovalStatus = '';
  userApprovalDate: string | null = null;
  userApprovalNote = '';
  projectID = 0;
}

export const approvalTable = new Table(
  TableName.approval,
  () => new Approval(),
  column => ({
    uuid: column('uuid', text),
    companyUuid: column('companyUuid', text),
    approvalDate: column('approvalDate', dateOrNone),
    approvedBy: column('approvedBy', text),
    approvalStatus: column('approvalStatus', text),
    documentTotal: column('documentTotal', text),
    dateCreated: column('dateCreated', dateOrNone),
    dueDate: column('dueDate', dateOrNone),
    documentDate: column('documentDate', dateOrNone),
    projectID: column('projectID', number),
    submitterUserID: column('submitterUserID', text),
    projectNumber: column('projectNumber', text),
    documentNumber: column('documentNumber', text),
    companyName: column('companyName', text),
    accountReference: column('accountReference', text),
    transactionType: column('transactionType', text),
    sourceDocumentID: column('sourceDocumentID', number),
    documentSource: column('documentSource', orNone(code(ApprovalDocumentSource))),
    approveListRowVersion: column('approveListRowVersion', number),
    approveListID: column('approveListID', number),
    internalReference: column('internalReference', text),
    purchaseOrderEmailAddress: column('purchaseOrderEmailAddress', text),
    nextApprovers: column('nextApprovers', text),
    approvalReason: column('approvalReason', text),
    siteReference: column('siteReference', text),
    estimatedQty: column('estimatedQty', text),
    estimatedCost: column('estimatedCost', text),
  }),
);

export const approvalUserTable = new Table(
  TableName.approvalUser,
  () => new ApprovalUser(),
  column => ({
    approvalUuid: column('approvalUuid', text),
    companyUuid: column('companyUuid', text),
    approvalChainUserID: column('approvalChainUserID', text),
    approvalChainUserName: column('approvalChainUserName', text),
    approvalLevel: column('approvalLevel', number),
    approveUserID: column('approveUserID', number),
    approveUserRowVersion: column('approveUserRowVersion', number),
    userApprovalStatus: column('userApprovalStatus', text),
    userApprovalDate: column('userApprovalDate', dateOrNone),
    userApprovalNote: column('userApprovalNote', text),
    projectID: column('projectID', number),
  }),
  'approvalUuid',
);
