/** Actions for a document that waits for approval. `email` is never sent as an action: it has its own endpoint. */
export const ApprovalAction = {
  recall: 3,
  approve: 4,
  finalApprove: 5,
  complete: 7,
  reject: 8,
  email: 9999,
} as const;
export type ApprovalAction = (typeof ApprovalAction)[keyof typeof ApprovalAction];

/** The buttons of an approval notification. */
export const ApprovalActionType = {
  approve: '1',
  reject: '2',
  open: '3',
} as const;
export type ApprovalActionType = (typeof ApprovalActionType)[keyof typeof ApprovalActionType];

export const ApprovalFilterOption = {
  all: 'All',
  mine: 'Mine',
  waiting: 'Waiting',
} as const;
export type ApprovalFilterOption = (typeof ApprovalFilterOption)[keyof typeof ApprovalFilterOption];

/** The back office's codes for the types of documents that need approval. */
export const ApprovalDocumentSource = {
  purchaseOrder: 1,
  worksOrder: 2,
  timeSheet: 3,
  purchaseInvoice: 4,
  nominalTransaction: 5,
  sales: 6,
  subcontractorApplication: 7,
  purchaseDelivery: 8,
} as const;
export type ApprovalDocumentSource = (typeof ApprovalDocumentSource)[keyof typeof ApprovalDocumentSource];

/** Which of a line's values is over its budget. */
export const ApprovalErrorMode = {
  rate: 0,
  cost: 1,
  qty: 2,
} as const;
export type ApprovalErrorMode = (typeof ApprovalErrorMode)[keyof typeof ApprovalErrorMode];
