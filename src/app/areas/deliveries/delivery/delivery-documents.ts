import type { Statement } from '../../../infrastructure/database/sql';
import { DocumentStore, type StoredDocument } from '../../../services/document/document-store';
import type { Delivery, deliveryLineTable, deliveryNoteTable, deliveryTable } from './delivery';
import { countAgain, countInOrders } from './order-quantities';

/** Deliveries or plant off-hires. Once sent, their quantities count as delivered in their orders. */
export abstract class DeliveryDocuments extends DocumentStore<Delivery> {
  protected abstract override readonly table: typeof deliveryTable;
  protected abstract override readonly children: {
    readonly details: typeof deliveryLineTable;
    readonly deliveryNote: typeof deliveryNoteTable;
  };
  readonly savedMarks: Partial<Delivery> = { _isDirty: false, _isInOutbox: true };

  protected override marking(uuids: readonly string[], marks: Partial<StoredDocument>, isByHand: boolean): Statement[] {
    const sent = !!marks._hasBeenSent;
    return [
      ...(isByHand ? [] : [countAgain(uuids)]),
      countInOrders(this.table, this.children.details, uuids, sent),
      ...this.table.updateWhere(this.table.rowsWhere('uuid', uuids), { ...marks, _isInOutbox: !sent }),
    ];
  }
}
