import { ApprovalDocumentSource } from '../../src/app/infrastructure/enums/approvals.ts';
import { TransactionType } from '../../src/app/infrastructure/enums/documents.ts';
import { chainOf, chainOrder, type ChainedDocument, type ChainedLine } from '../areas/approval-chains.ts';
import type { OwnBooks } from '../books.ts';
import { daysFromToday, midnight } from '../dates.ts';
import { roundToPence } from '../money.ts';
import { type RowOf, rowsOf } from './rows.ts';

const columns = {
  type: (cell: string) => TransactionType[cell as keyof typeof TransactionType],
  number: String,
  submitter: String,
  /** Days from today. */
  submitted: Number,
  reason: String,
  signatures: (cell: string) => cell.split(', ').map(signature => signature.split(': ')),
  account: String,
  job: String,
  reference: String,
};
type Row = RowOf<typeof columns>;

const lineColumns = {
  document: String,
  description: String,
  lineType: (cell: string) => ({ L: 'LAB', M: 'MAT', P: 'PLA', S: 'SCN' })[cell] ?? '',
  quantity: Number,
  unit: String,
  rate: Number,
  expectedQuantity: Number,
  expectedRate: Number,
  soFar: Number,
  order: String,
  retention: Number,
};
type Line = RowOf<typeof lineColumns>;

/** The source of each type. Orders get theirs in `chainOrder`; other types have none. */
const sources: Partial<Record<TransactionType, ApprovalDocumentSource>> = {
  [TransactionType.worksOrder]: ApprovalDocumentSource.worksOrder,
  [TransactionType.timeSheet]: ApprovalDocumentSource.timeSheet,
  [TransactionType.invoice]: ApprovalDocumentSource.purchaseInvoice,
};

type RelatedData = Pick<OwnBooks, 'suppliers' | 'employees' | 'contracts' | 'purchaseOrders'>;

/** The documents that await approval in the sample data. */
export function approvalsFor(
  tables: { approvals: string; approvalLines: string },
  books: RelatedData,
): ChainedDocument[] {
  const orders = new Map(books.purchaseOrders.map(order => [Number(order.poNumber), order]));
  const lines = Map.groupBy(rowsOf(lineColumns, tables.approvalLines), ({ document }) => document);
  return rowsOf(columns, tables.approvals).map((row, i) => {
    const submission = {
      approveListID: 701 + i,
      submitterUserID: row.submitter,
      approvalReason: row.reason,
      approvalUsers: chainOf(
        row.signatures.map(([user]) => user!),
        books,
      ).map((user, place) => {
        const [, userApprovalStatus = '', userApprovalNote = ''] = row.signatures[place]!;
        const signed = { userApprovalStatus, userApprovalNote, userApprovalDate: midnight(daysFromToday(-1)) };
        return userApprovalStatus ? { ...user, ...signed } : user;
      }),
      dateCreated: midnight(daysFromToday(row.submitted)),
    };
    const order = row.type === TransactionType.purchaseOrder ? orders.get(Number(row.number)) : undefined;
    if (order) return chainOrder(order, submission, books);
    return { ...documentOf(row, lines.get(row.number) ?? [], books), sourceDocumentID: 6001 + i, ...submission };
  });
}

type Unsubmitted = Omit<
  ChainedDocument,
  'approveListID' | 'sourceDocumentID' | 'submitterUserID' | 'approvalReason' | 'approvalUsers' | 'dateCreated'
>;

function documentOf(
  { type, number, submitted, account, job, reference }: Row,
  lines: readonly Line[],
  { suppliers, contracts }: Pick<OwnBooks, 'suppliers' | 'contracts'>,
): Unsubmitted {
  const supplier = suppliers.find(({ accountReference }) => accountReference === account);
  const day = midnight(daysFromToday(submitted));
  const documentRetention = lines.reduce((sum, { retention }) => sum + retention, 0);
  return {
    approveListRowVersion: 1,
    transactionType: type,
    documentSource: sources[type] ?? null,
    documentNumber: number,
    documentTotal: roundToPence(lines.reduce((sum, { quantity, rate }) => sum + quantity * rate, 0)),
    // Credit notes and return notes have no due date.
    dueDate: type.endsWith('NOTE') ? '0001-01-01T00:00:00' : midnight(daysFromToday(submitted + 14)),
    documentDate: day,
    projectNumber: job,
    companyName: supplier?.name ?? '',
    accountReference: account,
    internalReference: reference,
    purchaseOrderEmailAddress: '',
    siteReference: contracts.find(({ contractNumber }) => contractNumber === job)?.siteReference ?? '',
    lines: lines.map((line, i) => lineOf(line, { job, day, documentDetailID: i + 1, documentRetention })),
  };
}

function lineOf(
  line: Line,
  {
    job,
    day,
    documentDetailID,
    documentRetention,
  }: { job: string; day: string } & Pick<ChainedLine, 'documentDetailID' | 'documentRetention'>,
): ChainedLine {
  return {
    documentDetailID,
    description: line.description,
    itemLineType: line.lineType,
    itemLineTypeDescription: '',
    itemDate: day,
    hoursOrQuantity: line.quantity,
    unitOfMeasure: line.unit,
    itemCostRate: line.rate,
    itemCostTotal: roundToPence(line.quantity * line.rate),
    contractNumber: job,
    expectedQty: line.expectedQuantity,
    expectedPrice: roundToPence(line.expectedQuantity * line.expectedRate),
    expectedRate: line.expectedRate,
    qtyInvoicedOrOrderedToDate: line.soFar,
    costInvoicedOrOrderedToDate: roundToPence(line.soFar * line.rate),
    purchaseOrderNumber: line.order,
    lineRetention: line.retention,
    documentRetention,
  };
}
