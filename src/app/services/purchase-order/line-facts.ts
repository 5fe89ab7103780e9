import { Service } from '@angular/core';
import type { PurchaseOrder, PurchaseOrderLine } from '../../infrastructure/classes/purchase-order';
import type { LineFacts } from '../../infrastructure/classes/purchase-order-rules';

/** Loads what the lines of an order are worked out with. */
@Service()
export class LineFactsLoader {
  factsFor(_order: PurchaseOrder, _line: PurchaseOrderLine): Promise<LineFacts> {
    throw new Error('Not built yet');
  }
}
