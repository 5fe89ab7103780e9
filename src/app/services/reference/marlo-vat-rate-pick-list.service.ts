import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { localDay } from '../../infrastructure/utils/dates';
import { type DownloadedList, recordsMatchedBy } from '../relay/downloaded-list';
import { MarloSupplierService } from './marlo-supplier.service';
import { MarloVatRateService } from './marlo-vat-rate.service';
import { PickList } from './pick-list';
import { PickListItem } from './pick-list-item';
import { suitsSupplier, type VatRate, vatRateTable } from './vat-rate';

/** The start of the domestic reverse charge, for companies that don't have a date of their own. */
const reverseChargeStart = '2020-10-01';

/** The VAT rates; an option's value is the VAT code. Rates that don't suit the supplier are coloured. */
@Service()
export class MarloVatRatePickListService extends PickList<VatRate, [dueDate?: string, supplierId?: string]> {
  private readonly suppliers = inject(MarloSupplierService);
  protected readonly storage = inject(MarloVatRateService);
  protected readonly list: DownloadedList<VatRate> = {
    name: 'Vat Rates',
    endpoint: Endpoint.getVatCodes,
    member: 'vatRates',
    rows: recordsMatchedBy('vatCode', vatRateTable, { keepsOthers: true }),
  };

  async buildPickListItems(rates: readonly VatRate[], dueDate?: string, supplierId?: string): Promise<PickListItem[]> {
    const expected = await this.expectedRates(rates, dueDate, supplierId);
    return rates.map(rate => {
      const { vatCode, vatCodeText, vatRatePercentage } = rate;
      const color = expected.length && !expected.includes(rate) ? 'warning' : '';
      const description = vatCodeText || '(no name)';
      return new PickListItem(vatCode, description, `${vatRatePercentage}%`, undefined, vatCode, color);
    });
  }

  /** Returns an empty list if no rate should be coloured. */
  private async expectedRates(
    rates: readonly VatRate[],
    dueDate?: string,
    supplierId?: string,
  ): Promise<readonly VatRate[]> {
    const company = this.companies.currentCompany();
    if (!dueDate || !supplierId || !company?.checkRCVCode) return [];
    if (localDay(dueDate) < (localDay(company.rcvStartDate) || reverseChargeStart)) return [];
    const supplier = await this.suppliers.getOneByBrimleyId(supplierId);
    return supplier ? rates.filter(rate => suitsSupplier(rate, supplier)) : [];
  }
}
