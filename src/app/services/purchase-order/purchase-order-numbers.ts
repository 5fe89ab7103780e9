import { Service } from '@angular/core';
import type { PurchaseOrder } from '../../infrastructure/classes/purchase-order';

/** The numbers that the back office gives to orders. */
@Service()
export class PurchaseOrderNumbers {
  /** Reserves the next number; null when it could not be had. The user has been told. */
  getNextPurchaseOrderNumber(): Promise<string | null> {
    throw new Error('Not built yet');
  }

  /** Gives a new order's number back when it still is the one reserved for it. Rejects when the request failed. */
  releaseOrderNumberIfNeeded(_order: PurchaseOrder): Promise<boolean> {
    throw new Error('Not built yet');
  }
}
