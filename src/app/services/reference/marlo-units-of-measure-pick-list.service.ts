import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { type DownloadedList, recordsMatchedBy } from '../relay/downloaded-list';
import { MarloUOMService } from './marlo-uom.service';
import { PickList } from './pick-list';
import { PickListItem } from './pick-list-item';
import { type UnitOfMeasure, unitOfMeasureTable } from './unit-of-measure';

/** The units of measure; an option's value is the unit's code. */
@Service()
export class MarloUnitsOfMeasurePickListService extends PickList<UnitOfMeasure> {
  protected readonly storage = inject(MarloUOMService);
  protected readonly list: DownloadedList<UnitOfMeasure> = {
    name: 'Units of Measure',
    endpoint: Endpoint.getUnitsOfMeasure,
    member: 'unitsOfMeasure',
    rows: recordsMatchedBy('id', unitOfMeasureTable, { keepsOthers: true }),
  };

  buildPickListItems(units: readonly UnitOfMeasure[]): PickListItem[] {
    return units.map(({ reference, description }) => new PickListItem(reference, description));
  }
}
