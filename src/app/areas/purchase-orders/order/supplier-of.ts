import { computed, inject, resource, type Signal } from '@angular/core';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import type { Supplier } from '../../../services/reference/supplier';
import type { PurchaseOrder } from './purchase-order';

/** The supplier of an order as it is stored now; undefined while it is being read. */
export function supplierOf(order: Signal<PurchaseOrder | undefined>): Signal<Supplier | null | undefined> {
  const suppliers = inject(MarloSupplierService);
  const company = inject(MarloCompanyService).currentCompany;
  const reference = computed(() => order()?.supplierAccountReference);
  const refreshed = computed(() => company()?.suppliersRefreshed); // reloads after the list has been downloaded
  const supplier = resource({
    params: () => ({ reference: reference() ?? '', refreshed: refreshed() }),
    loader: ({ params }) => suppliers.getOneByAccountReference(params.reference),
  });
  return computed(() => (supplier.hasValue() ? supplier.value() : undefined));
}
