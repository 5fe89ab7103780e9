import { DocumentTypes } from '../../infrastructure/utils/document-types';
import { compare, readFigure } from '../../infrastructure/utils/money';
import { stringEqualsIgnoreCase } from '../../infrastructure/utils/text';
import { type NotificationData, textIn } from '../../services/notifications/notification-data';
import type { Approval } from './document/approval';

interface NotifiedDocuments {
  /** Can be several: suppliers number their invoices themselves, so two of them may use the same number. */
  readonly documents: readonly Approval[];
  /** Whether type and amount match too. They don't if the document has changed since the notification. */
  readonly isExact: boolean;
}

/** Finds the document that a notification is about. */
export function findNotified(approvals: readonly Approval[], data: NotificationData): NotifiedDocuments {
  const [number, transactionType] = [textIn(data, 'Number'), textIn(data, 'TransactionType')];
  const source = DocumentTypes.resolve(transactionType);
  const ofNumber = approvals.filter(
    ({ documentNumber, documentSource }) =>
      source !== null && documentNumber.trim() === number && documentSource === source,
  );
  const amount = readFigure(textIn(data, 'Amount'));
  const exact = ofNumber.filter(
    approval =>
      stringEqualsIgnoreCase(approval.transactionType, transactionType) &&
      !compare(amount, readFigure(approval.documentTotal)), // NaN, which counts as equal, if either is missing
  );
  return exact.length ? { documents: exact, isExact: true } : { documents: ofNumber, isExact: false };
}
