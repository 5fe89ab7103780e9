import { Service } from '@angular/core';
import { type UnitOfMeasure, unitOfMeasureTable } from '../../infrastructure/classes/unit-of-measure';
import { CompanyRecords } from '../local-storage/company-records';

/** The current company's units of measure. */
@Service()
export class MarloUOMService extends CompanyRecords<UnitOfMeasure> {
  protected readonly table = unitOfMeasureTable;
}
