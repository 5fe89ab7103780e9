import { Service } from '@angular/core';
import type { VatRate } from '../../infrastructure/classes/vat-rate';

/** The current company's VAT rates. */
@Service()
export class MarloVatRateService {
  getAll(): Promise<VatRate[]> {
    return Promise.resolve([]);
  }
}
