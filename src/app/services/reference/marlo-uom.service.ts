import { Service } from '@angular/core';
import { CompanyRecords } from '../account/company-records';
import { type UnitOfMeasure, unitOfMeasureTable } from './unit-of-measure';

/** The current company's units of measure. */
@Service()
export class MarloUOMService extends CompanyRecords<UnitOfMeasure> {
  protected readonly table = unitOfMeasureTable;
  override readonly stamp = 'unitsOfMeasureRefreshed';
}
