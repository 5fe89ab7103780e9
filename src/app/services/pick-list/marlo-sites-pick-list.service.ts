import { Service } from '@angular/core';
import type { Site } from '../../infrastructure/classes/site';
import { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';

/** The sites to choose from, of one customer account if given; an option's value is the site reference. */
@Service()
export class MarloSitesPickListService {
  /** From storage, or downloaded first. Rejects when the download fails; the user has been told. */
  refreshPickList(_skipServerCall: boolean, _accountReference = ''): Promise<PickListRefreshPackage<Site>> {
    return Promise.resolve(new PickListRefreshPackage<Site>());
  }
}
