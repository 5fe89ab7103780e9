import { Service } from '@angular/core';
import { firstOf } from '../../../services/account/company-records';
import { type Delivery, deliveryLineTable, deliveryNoteTable, deliveryTable } from './delivery';
import { DeliveryDocuments } from './delivery-documents';

/** The current company's deliveries, without the plant on hire in the same table. */
@Service()
export class DeliveryStore extends DeliveryDocuments {
  protected readonly table = deliveryTable;
  protected readonly children = { details: deliveryLineTable, deliveryNote: deliveryNoteTable };
  protected override readonly among = 'isOffHirePlant = 0';

  getUnsentForOrder(poNumber: string): Promise<Delivery | null> {
    return firstOf(this.read({ sent: false }, 'poNumber = ?', poNumber));
  }
}
