import { Service } from '@angular/core';
import type { SqlValue } from '../../../infrastructure/database/sql';
import { firstOf } from '../../../services/account/company-records';
import { type Delivery, deliveryLineTable, deliveryNoteTable, deliveryTable } from './delivery';
import { DeliveryDocuments } from './delivery-documents';

/** The current company's deliveries, without the plant on hire in the same table. */
@Service()
export class DeliveryStore extends DeliveryDocuments {
  protected readonly table = deliveryTable;
  protected readonly children = { details: deliveryLineTable, deliveryNote: deliveryNoteTable };

  getUnsentForOrder(orderUuid: string): Promise<Delivery | null> {
    return firstOf(this.read({ sent: false }, 'purchaseOrderUuid = ?', orderUuid));
  }

  protected override getWhere(condition: string, ...values: SqlValue[]): Promise<Delivery[]> {
    return super.getWhere(`isOffHirePlant = 0 AND ${condition}`, ...values);
  }
}
