import { Service } from '@angular/core';
import { CompanyRecords, firstOf } from '../account/company-records';
import { type Site, siteTable } from './site';

/** The sites of the current company's customers. */
@Service()
export class MarloSiteService extends CompanyRecords<Site> {
  protected readonly table = siteTable;
  override readonly stamp = 'sitesRefreshed';

  /** Customers can have sites of the same name: without an account, any of them is found. */
  getOneByReference(siteReference: string, accountReference = ''): Promise<Site | null> {
    return firstOf(this.getWhere("siteRef = ? AND ? IN (accountReference, '')", siteReference, accountReference));
  }
}
