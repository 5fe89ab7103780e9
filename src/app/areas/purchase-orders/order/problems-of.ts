import { computed, inject, type Signal } from '@angular/core';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { findOrderProblems, type OrderProblem } from './order-problems';
import type { PurchaseOrder } from './purchase-order';
import { supplierOf } from './supplier-of';

/** The current problems of an order that is being edited. */
export function problemsOf(order: Signal<PurchaseOrder>): Signal<readonly OrderProblem[]> {
  const company = inject(MarloCompanyService).currentCompany;
  const identities = inject(MarloIdentityService);
  const supplier = supplierOf(order);
  return computed(() =>
    findOrderProblems(order(), {
      company: company()!,
      supplier: supplier(),
      approvalsAvailable: identities.mayUse('approvals'),
    }),
  );
}
