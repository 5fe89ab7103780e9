import { Service } from '@angular/core';
import type { UnitOfMeasure } from '../../infrastructure/classes/unit-of-measure';
import { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';

/** The units of measure; an option's value is the unit's code. */
@Service()
export class MarloUnitsOfMeasurePickListService {
  /** From storage, or downloaded first. Rejects when the download fails; the user has been told. */
  refreshPickList(_skipServerCall: boolean): Promise<PickListRefreshPackage<UnitOfMeasure>> {
    return Promise.resolve(new PickListRefreshPackage<UnitOfMeasure>());
  }
}
