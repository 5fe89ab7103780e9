import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { DocumentNumbers, type NumberSeries } from '../../../services/document/document-numbers';
import type { PurchaseOrder } from './purchase-order';
import { hasReservedNumber } from './purchase-order-rules';

const series: NumberSeries = {
  name: 'Purchase Order',
  next: { endpoint: Endpoint.getNextPurchaseOrderNumber, member: 'poNumber' },
  release: { endpoint: Endpoint.releasePurchaseOrderNumber, member: 'poNumber', saying: 'P/O' },
  done: 'Deleted Successfully',
};

/** The numbers that the back office gives to orders. */
@Service()
export class PurchaseOrderNumbers {
  private readonly companies = inject(MarloCompanyService);
  private readonly numbers = inject(DocumentNumbers);

  /** Reserves the next number; null when it could not be had. The user has been told. */
  getNextPurchaseOrderNumber(): Promise<string | null> {
    return this.numbers.reserve(series, this.companies.requireCurrentCompany());
  }

  /** Gives a new order's number back when it still is the one reserved for it. Rejects when the request failed. */
  async releaseOrderNumberIfNeeded(order: PurchaseOrder): Promise<boolean> {
    if (!hasReservedNumber(order)) return true;
    return this.numbers.release(series, this.companies.requireCurrentCompany(), order.purchaseOrderNumber);
  }
}
