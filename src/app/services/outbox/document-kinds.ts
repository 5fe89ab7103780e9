import { inject, InjectionToken } from '@angular/core';
import { PurchaseOrderKind } from '../purchase-order/purchase-order-kind';
import type { DocumentKind } from './document-kind';

/** The kinds of document that the outbox handles. Their families say in which order. */
export const documentKinds = new InjectionToken<readonly DocumentKind[]>('document kinds', {
  factory: () => [inject(PurchaseOrderKind)],
});
