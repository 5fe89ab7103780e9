import { Service } from '@angular/core';
import { type Site, siteTable } from '../../infrastructure/classes/site';
import { CompanyRecords, firstOf } from '../local-storage/company-records';

/** The sites of the current company's customers. */
@Service()
export class MarloSiteService extends CompanyRecords<Site> {
  protected readonly table = siteTable;

  getOneByReference(siteReference: string): Promise<Site | null> {
    return firstOf(this.getWhere('siteRef = ?', siteReference));
  }
}
