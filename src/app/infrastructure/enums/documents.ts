/** The kind of document a stored photo belongs to. */
export const DocumentType = {
  delivery: 1,
  plantOffHire: 2,
  timeSheet: 3,
  purchaseOrder: 4,
} as const;
export type DocumentType = (typeof DocumentType)[keyof typeof DocumentType];

/** The kind of document a sent photo belongs to. Counts from 0 where `DocumentType` counts from 1. */
export const PhotoType = {
  delivery: 0,
  timeSheet: 1,
  purchaseOrder: 2,
} as const;
export type PhotoType = (typeof PhotoType)[keyof typeof PhotoType];

/** The family of documents that a screen works on; `all` only filters the outbox. */
export const TabsMode = {
  deliveries: 0,
  timeSheets: 1,
  purchaseOrders: 2,
  plantOffHires: 3,
  all: 99,
} as const;
export type TabsMode = (typeof TabsMode)[keyof typeof TabsMode];

/** The list on which the outbox page opens. */
export const OutboxMode = {
  outbox: 0,
  sentItems: 1,
} as const;
export type OutboxMode = (typeof OutboxMode)[keyof typeof OutboxMode];

export const CameraFailReason = {
  NoCamera: 0,
  NotAuthorised: 1,
} as const;
export type CameraFailReason = (typeof CameraFailReason)[keyof typeof CameraFailReason];

/** The back office's transaction type of a document. */
export const TransactionType = {
  purchaseOrder: 'P/ORDER',
  returnNote: 'RETURN NOTE',
  worksOrder: 'W/ORDER',
  timeSheet: 'TIME SHEET',
  invoice: 'INVOICE',
  creditNote: 'CREDIT NOTE',
  certificate: 'CERTIFICATE',
} as const;
export type TransactionType = (typeof TransactionType)[keyof typeof TransactionType];
