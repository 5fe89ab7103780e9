import { Service } from '@angular/core';
import { CompanyRecords } from '../account/company-records';
import { type VatRate, vatRateTable } from './vat-rate';

/** The current company's VAT rates. */
@Service()
export class MarloVatRateService extends CompanyRecords<VatRate> {
  protected readonly table = vatRateTable;
  override readonly stamp = 'vatCodesRefreshed';
}
