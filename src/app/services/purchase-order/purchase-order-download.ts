import { Service } from '@angular/core';
import type { PurchaseOrder } from '../../infrastructure/classes/purchase-order';

/** Orders that the back office knows already. */
@Service()
export class PurchaseOrderDownload {
  /** Brings the order to the back office's version, stores it and gives it back. */
  refreshValuesFromServer(_order: PurchaseOrder, _suppressLoader = false): Promise<PurchaseOrder> {
    throw new Error('Not built yet');
  }
}
