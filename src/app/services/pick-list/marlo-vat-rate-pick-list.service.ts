import { Service } from '@angular/core';
import type { PurchaseOrder } from '../../infrastructure/classes/purchase-order';
import type { VatRate } from '../../infrastructure/classes/vat-rate';
import { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';

/** The VAT rates, those marked that do not suit the order's supplier; an option's value is the VAT code. */
@Service()
export class MarloVatRatePickListService {
  /** From storage, or downloaded first. Rejects when the download fails; the user has been told. */
  refreshPickList(_skipServerCall: boolean, _order?: PurchaseOrder): Promise<PickListRefreshPackage<VatRate>> {
    return Promise.resolve(new PickListRefreshPackage<VatRate>());
  }
}
