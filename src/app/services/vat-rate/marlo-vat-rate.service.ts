import { Service } from '@angular/core';
import { type VatRate, vatRateTable } from '../../infrastructure/classes/vat-rate';
import { CompanyRecords, firstOf } from '../local-storage/company-records';

/** The current company's VAT rates. */
@Service()
export class MarloVatRateService extends CompanyRecords<VatRate> {
  protected readonly table = vatRateTable;

  getOne(vatCode: number): Promise<VatRate | null> {
    return firstOf(this.getWhere('vatCode = ?', vatCode));
  }
}
