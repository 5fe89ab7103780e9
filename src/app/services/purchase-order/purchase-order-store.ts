import { Service } from '@angular/core';
import type { Photo } from '../../infrastructure/classes/photo';
import type { PurchaseOrder } from '../../infrastructure/classes/purchase-order';

export interface OrderReading {
  /** Leaves the lines out. */
  skipChildCollections?: boolean;
  /** Only orders that have, or have not, been sent. */
  sent?: boolean;
}

/** The current company's orders on the device. */
@Service()
export class PurchaseOrderStore {
  getOne(_uuid: string, _reading: OrderReading = {}): Promise<PurchaseOrder | null> {
    throw new Error('Not built yet');
  }

  getOneByPONumber(_purchaseOrderNumber: string): Promise<PurchaseOrder | null> {
    throw new Error('Not built yet');
  }

  getAll(_reading: OrderReading = {}): Promise<PurchaseOrder[]> {
    throw new Error('Not built yet');
  }

  /** Stores order, lines and, when given, photos together; gives the order as stored: neither new nor changed. */
  saveOne(_order: PurchaseOrder, _photos?: readonly Photo[]): Promise<PurchaseOrder> {
    throw new Error('Not built yet');
  }

  /** Marks an order as sent, or as not. */
  setSent(_uuid: string, _sent: boolean, _movedManually: boolean): Promise<void> {
    throw new Error('Not built yet');
  }

  /** Deletes the order with its lines and photos. */
  deleteOne(_uuid: string): Promise<void> {
    throw new Error('Not built yet');
  }
}
