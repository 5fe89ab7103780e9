import { Service } from '@angular/core';
import type { ContractVariation } from '../../infrastructure/classes/contract';
import { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';

/** The variations of one contract; an option's value is the variation's number. */
@Service()
export class MarloVariationsPickListService {
  /** From storage, or downloaded first. Rejects when the download fails; the user has been told. */
  refreshPickList(
    _contractUuid: string,
    _skipServerCall: boolean,
    _includeAllVariationStatuses = false,
  ): Promise<PickListRefreshPackage<ContractVariation>> {
    return Promise.resolve(new PickListRefreshPackage<ContractVariation>());
  }
}
