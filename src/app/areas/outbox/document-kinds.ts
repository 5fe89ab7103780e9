import { inject, InjectionToken } from '@angular/core';
import type { DocumentKind } from '../../services/outbox/document-kind';
import { DeliveryKind } from '../deliveries/sending/delivery-kind';
import { PlantOffHireKind } from '../plant-off-hire/sending/plant-off-hire-kind';
import { PurchaseOrderKind } from '../purchase-orders/sending/purchase-order-kind';
import { TimeSheetKind } from '../time-sheets/sending/time-sheet-kind';

/** The kinds of document that the outbox handles, in the order in which they are listed, offered and sent. */
export const documentKinds = new InjectionToken<readonly DocumentKind[]>('document kinds', {
  factory: () => [inject(DeliveryKind), inject(PlantOffHireKind), inject(TimeSheetKind), inject(PurchaseOrderKind)],
});
