import type { PurchaseOrder } from './purchase-order';

/** What the recall of an order has found on the device. */
export interface DocumentRecallMatchResult {
  /** The order that the recall makes editable. */
  sourceDocument: PurchaseOrder | null;
  hadLocalCopy: boolean;
  /** Its lines belong to several contracts: such an order cannot be edited on the device. */
  sourceDocumentWasMultiContract: boolean;
}
