import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { type DownloadedList, recordsMatchedBy } from '../relay/downloaded-list';
import { MarloSiteService } from './marlo-site.service';
import { PickList } from './pick-list';
import { PickListItem } from './pick-list-item';
import { type Site, siteTable } from './site';

/** The sites to choose from, of one customer account if given; an option's value is the site reference. */
@Service()
export class MarloSitesPickListService extends PickList<Site, [accountReference?: string]> {
  protected readonly storage = inject(MarloSiteService);
  protected readonly list: DownloadedList<Site> = {
    name: 'Sites',
    endpoint: Endpoint.getClientSites,
    member: 'sites',
    rows: recordsMatchedBy('siteRef', siteTable, { keepsOthers: true }),
  };

  buildPickListItems(sites: readonly Site[], accountReference = ''): PickListItem[] {
    const offered = accountReference ? sites.filter(site => site.accountReference === accountReference) : sites;
    return offered.map(({ siteRef, postCode }) => new PickListItem(siteRef, siteRef, postCode));
  }
}
