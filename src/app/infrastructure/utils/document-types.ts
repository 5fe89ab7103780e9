import { ApprovalDocumentSource } from '../enums/approvals';
import { TransactionType } from '../enums/documents';

const unknown = '(unknown type)';

const sources = new Map<unknown, string>([
  [ApprovalDocumentSource.purchaseOrder, 'Purchase Order'],
  [ApprovalDocumentSource.worksOrder, 'Works Order'],
  [ApprovalDocumentSource.timeSheet, 'Time Sheet'],
  [ApprovalDocumentSource.purchaseInvoice, 'Purchase Invoice'],
  [ApprovalDocumentSource.nominalTransaction, 'Nominal Tran.'],
  [ApprovalDocumentSource.sales, 'Sales'],
  [ApprovalDocumentSource.subcontractorApplication, 'Sub/Con. App.'],
  [ApprovalDocumentSource.purchaseDelivery, 'Delivery Note'],
]);

const documentLookup = new Map<string, ApprovalDocumentSource>([
  [TransactionType.purchaseOrder, ApprovalDocumentSource.purchaseOrder],
  [TransactionType.worksOrder, ApprovalDocumentSource.worksOrder],
  [TransactionType.timeSheet, ApprovalDocumentSource.timeSheet],
  [TransactionType.invoice, ApprovalDocumentSource.purchaseInvoice],
]);

/** The back office's document types. */
export const DocumentTypes = {
  /** The document type of a transaction type, ignoring case; null if there is none. */
  resolve: (transactionType: string | null | undefined) =>
    documentLookup.get(transactionType?.toUpperCase() ?? '') ?? null,
  getDescription: (source: ApprovalDocumentSource | null) => sources.get(source) ?? unknown,
};

const names = new Map<string, readonly [long: string, short: string]>([
  [TransactionType.purchaseOrder, ['Purchase Order', 'P/O']],
  [TransactionType.returnNote, ['Return Note', 'RET']],
  [TransactionType.worksOrder, ['Works Order', 'W/O']],
  [TransactionType.timeSheet, ['Time Sheet', 'T/S']],
  [TransactionType.invoice, ['Purchase Invoice', 'PInv']],
  [TransactionType.creditNote, ['Credit Note', 'Cr. Note']],
  [TransactionType.certificate, ['Certificate', 'Cert. ']],
]);

/** The display names of the back office's transaction types. */
export const TransactionTypes = {
  getDescription: (transactionType: string) => names.get(transactionType)?.[0] ?? unknown,
  getShortDescription: (transactionType: string) => names.get(transactionType)?.[1] ?? unknown,
};
