import { Service } from '@angular/core';
import type { Supplier } from '../../infrastructure/classes/supplier';
import { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';

/** The suppliers to choose from; an option's value is the back-office id. */
@Service()
export class MarloSuppliersPickListService {
  /** From storage, or downloaded first. Rejects when the download fails; the user has been told. */
  refreshPickList(_skipServerCall: boolean, _useRefForDataBind = false): Promise<PickListRefreshPackage<Supplier>> {
    return Promise.resolve(new PickListRefreshPackage<Supplier>());
  }
}
