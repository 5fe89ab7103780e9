import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { DocumentNumbers, type NumberSeries } from '../../../services/document/document-numbers';
import type { PurchaseOrder } from './purchase-order';
import { hasReservedNumber } from './purchase-order-rules';

const series: NumberSeries = {
  name: 'Purchase Order',
  next: { endpoint: Endpoint.getNextPurchaseOrderNumber, member: 'poNumber' },
  release: { endpoint: Endpoint.releasePurchaseOrderNumber, member: 'poNumber', shortName: 'P/O' },
  completed: 'Deleted Successfully',
};

/** Reserves and releases order numbers in the back office. */
@Service()
export class PurchaseOrderNumbers {
  private readonly companies = inject(MarloCompanyService);
  private readonly numbers = inject(DocumentNumbers);

  /** Reserves the next number. Returns null if that fails; the error has already been shown. */
  getNextPurchaseOrderNumber(): Promise<string | null> {
    return this.numbers.reserve(series, this.companies.requireCurrentCompany());
  }

  /** Releases the number of a new order if it is still the reserved one. Rejects if the request fails. */
  async releaseOrderNumberIfNeeded(order: PurchaseOrder): Promise<boolean> {
    if (!hasReservedNumber(order)) return true;
    return this.numbers.release(series, this.companies.requireCurrentCompany(), order.purchaseOrderNumber);
  }
}
