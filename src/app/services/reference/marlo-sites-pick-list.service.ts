import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import type { Given } from '../../infrastructure/database/table';
import { type Download, type DownloadedList, type DownloadedRows, recordsMatchedBy } from '../relay/downloaded-list';
import { MarloSiteService } from './marlo-site.service';
import { PickList } from './pick-list';
import { PickListItem } from './pick-list-item';
import { type Site, siteTable } from './site';

/**
 * Replaces the stored sites with these names, and keeps all others. Several customers can have a site with the same
 * name: if one of these has gone, its row must not remain.
 */
function replaceByName(sites: readonly Given<Site>[], download: Download): Promise<DownloadedRows[]> {
  // A reply can hold a number, which would not equal the stored text.
  const names = sites.map(({ siteRef }) => String(siteRef ?? ''));
  const among = {
    condition: `companyUuid = ? AND ifnull(siteRef, '') IN (SELECT value FROM json_each(?))`,
    values: [download.company.uuid, JSON.stringify(names)],
  };
  return recordsMatchedBy('siteRef', siteTable, { among })(sites, download);
}

/** The sites to choose from, of one customer account if given; an option's value is the site reference. */
@Service()
export class MarloSitesPickListService extends PickList<Site, [accountReference?: string]> {
  protected readonly storage = inject(MarloSiteService);
  protected readonly list: DownloadedList<Site> = {
    name: 'Sites',
    endpoint: Endpoint.getClientSites,
    member: 'sites',
    rows: replaceByName,
  };

  buildPickListItems(sites: readonly Site[], accountReference = ''): PickListItem[] {
    const offered = accountReference ? sites.filter(site => site.accountReference === accountReference) : sites;
    return offered.map(({ siteRef, postCode }) => new PickListItem(siteRef, siteRef, postCode));
  }
}
