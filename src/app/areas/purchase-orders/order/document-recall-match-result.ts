import type { PurchaseOrder } from './purchase-order';

/** Result of looking on the device for an order that is being recalled. */
export interface DocumentRecallMatchResult {
  /** The order that the recall makes editable. */
  sourceDocument: PurchaseOrder | null;
  /** The order as it was on the device before the recall. */
  localCopy: PurchaseOrder | null;
  /** Its lines belong to several contracts: such an order cannot be edited on the device. */
  sourceDocumentWasMultiContract: boolean;
}
