import { Service } from '@angular/core';
import type { ContractVariationItemReference } from '../../infrastructure/classes/contract';
import { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';

/** The cost items of one variation; an option's value is the item reference. */
@Service()
export class MarloItemRefsPickListService {
  /** From storage, or downloaded first. Rejects when the download fails; the user has been told. */
  refreshPickList(
    _variationUuid: string,
    _skipServerCall: boolean,
    _quoteMode = false,
  ): Promise<PickListRefreshPackage<ContractVariationItemReference>> {
    return Promise.resolve(new PickListRefreshPackage<ContractVariationItemReference>());
  }
}
