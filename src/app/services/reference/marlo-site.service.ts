import { Service } from '@angular/core';
import { CompanyRecords, firstOf } from '../account/company-records';
import { type Site, siteTable } from './site';

/** The sites of the current company's customers. */
@Service()
export class MarloSiteService extends CompanyRecords<Site> {
  protected readonly table = siteTable;

  getOneByReference(siteReference: string): Promise<Site | null> {
    return firstOf(this.getWhere('siteRef = ?', siteReference));
  }
}
