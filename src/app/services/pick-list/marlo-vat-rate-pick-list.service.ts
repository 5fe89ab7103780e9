import { inject, Service } from '@angular/core';
import { PickListItem } from '../../infrastructure/classes/pick-list-item';
import type { PurchaseOrder } from '../../infrastructure/classes/purchase-order';
import { suitsSupplier, type VatRate, vatRateTable } from '../../infrastructure/classes/vat-rate';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { localDay } from '../../infrastructure/utils/dates';
import { type DownloadedList, recordsKnownBy } from '../download/downloaded-list';
import { MarloSupplierService } from '../supplier/marlo-supplier.service';
import { MarloVatRateService } from '../vat-rate/marlo-vat-rate.service';
import { PickList } from './pick-list';

/** When the domestic reverse charge began for companies that name no day of their own. */
const reverseChargeStart = '2020-10-01';

/** The VAT rates, those marked that do not suit the order's supplier; an option's value is the VAT code. */
@Service()
export class MarloVatRatePickListService extends PickList<VatRate, [order?: PurchaseOrder]> {
  private readonly suppliers = inject(MarloSupplierService);
  protected readonly storage = inject(MarloVatRateService);
  protected readonly list: DownloadedList<VatRate> = {
    name: 'Vat Rates',
    endpoint: Endpoint.getVatCodes,
    member: 'vatRates',
    stamp: 'vatCodesRefreshed',
    rows: recordsKnownBy('vatCode', vatRateTable, { keepsOthers: true }),
  };

  async buildPickListItems(rates: readonly VatRate[], order?: PurchaseOrder): Promise<PickListItem[]> {
    const expected = await this.expectedRates(rates, order);
    return rates.map(rate => {
      const { vatCode, vatCodeText, vatRatePercentage } = rate;
      const color = expected.length && !expected.includes(rate) ? 'warning' : '';
      const description = vatCodeText || '(no name)';
      return new PickListItem(vatCode, description, `${vatRatePercentage}%`, undefined, vatCode, color);
    });
  }

  /** None where nothing is to be marked. */
  private async expectedRates(rates: readonly VatRate[], order?: PurchaseOrder): Promise<readonly VatRate[]> {
    const company = this.companies.currentCompany();
    if (!order || !company?.checkRCVCode) return [];
    if (localDay(order.dueDate) < (localDay(company.rcvStartDate) || reverseChargeStart)) return [];
    const supplier = await this.suppliers.getOneByBrimleyId(order.supplierId);
    return supplier ? rates.filter(rate => suitsSupplier(rate, supplier)) : [];
  }
}
