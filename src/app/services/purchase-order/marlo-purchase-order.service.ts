import { Service, type Signal, signal } from '@angular/core';
import type { PurchaseOrder } from '../../infrastructure/classes/purchase-order';
import type { OpenDocument } from '../tabs/open-document';

/** The order open in the document tabs. */
@Service()
export class MarloPurchaseOrderService {
  readonly currentPurchaseOrder: Signal<PurchaseOrder | undefined> = signal(undefined);

  /** The open order as the tabs see it. */
  readonly document: Signal<OpenDocument | undefined> = signal(undefined);

  /** Makes the order the open one. Open the tabs only when this has succeeded. */
  setCurrent(_order: PurchaseOrder, _fromOutbox: boolean): Promise<void> {
    throw new Error('Not built yet');
  }

  /** A new order with the company's defaults, neither stored nor open. */
  create(): Promise<PurchaseOrder> {
    throw new Error('Not built yet');
  }

  /** Changes the open order and marks it as changed. */
  edit(_change: (draft: PurchaseOrder) => void): void {
    throw new Error('Not built yet');
  }

  /** Stores the open order and leaves the tabs, or tells what keeps it from being saved. */
  validateAndSave(): Promise<void> {
    throw new Error('Not built yet');
  }

  /** Whether the tabs may close: with changes the user is asked, and a number that nobody needs is released. */
  mayLeave(): Promise<boolean> {
    throw new Error('Not built yet');
  }
}
