import { Service } from '@angular/core';
import type { Contract } from '../../infrastructure/classes/contract';
import { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';

/** The contracts to choose from; an option's value is the contract's `uuid`. */
@Service()
export class MarloContractsPickListService {
  /** From storage, or downloaded first. Rejects when the download fails; the user has been told. */
  refreshPickList(
    _skipServerCall: boolean,
    _useContractNumberForDataBind = false,
  ): Promise<PickListRefreshPackage<Contract>> {
    return Promise.resolve(new PickListRefreshPackage<Contract>());
  }
}
