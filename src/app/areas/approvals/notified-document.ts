import { DocumentTypes } from '../../infrastructure/utils/document-types';
import { compare, readFigure } from '../../infrastructure/utils/money';
import { stringEqualsIgnoreCase } from '../../infrastructure/utils/text';
import { type NotificationData, textIn } from '../../services/notifications/notification-data';
import type { Approval } from './document/approval';

interface NotifiedDocuments {
  /** More than one if the notification does not tell them apart: suppliers number their invoices themselves. */
  readonly documents: readonly Approval[];
  /** False if they only have the same number, for example because the document has changed since. */
  readonly isExact: boolean;
}

/** Finds the document that a notification is about. */
export function findNotified(approvals: readonly Approval[], data: NotificationData): NotifiedDocuments {
  const [number, transactionType] = [textIn(data, 'Number'), textIn(data, 'TransactionType')];
  const source = DocumentTypes.resolve(transactionType);
  const ofNumber = approvals.filter(
    ({ documentNumber, documentSource }) => source !== null && documentNumber === number && documentSource === source,
  );
  const amount = readFigure(textIn(data, 'Amount'));
  const exact = ofNumber.filter(
    approval =>
      stringEqualsIgnoreCase(approval.transactionType, transactionType) &&
      !compare(amount, readFigure(approval.documentTotal)), // NaN, and so ignored, if either is no figure
  );
  return exact.length ? { documents: exact, isExact: true } : { documents: ofNumber, isExact: false };
}
