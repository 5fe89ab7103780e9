import { Service } from '@angular/core';
import { CompanyRecords, firstOf } from '../account/company-records';
import { type Site, siteTable } from './site';

/** The sites of the current company's customers. */
@Service()
export class MarloSiteService extends CompanyRecords<Site> {
  protected readonly table = siteTable;
  override readonly stamp = 'sitesRefreshed';

  getOneByReference(siteReference: string): Promise<Site | null> {
    return firstOf(this.getWhere('siteRef = ?', siteReference));
  }

  /** Customers can have sites of the same name. */
  getOneOfAccount(accountReference: string, siteReference: string): Promise<Site | null> {
    return firstOf(this.getWhere('accountReference = ? AND siteRef = ?', accountReference, siteReference));
  }
}
