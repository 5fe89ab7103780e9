import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import type { Given } from '../../infrastructure/database/table';
import { type Download, type DownloadedList, type DownloadedRows, recordsMatchedBy } from '../relay/downloaded-list';
import { MarloSiteService } from './marlo-site.service';
import { PickList } from './pick-list';
import { PickListItem } from './pick-list-item';
import { type Site, siteTable } from './site';

const matchedByName = recordsMatchedBy('siteRef', siteTable, { keepsOthers: true });

/**
 * Keeps the sites whose names the list lacks. Several customers can have a site with the same name. If one of these has
 * gone, another takes over its row, and its own old row must be deleted: the site would be stored twice.
 */
async function replaceByName(sites: readonly Given<Site>[], download: Download): Promise<DownloadedRows[]> {
  const [rows] = await matchedByName(sites, download);
  const { condition, values } = siteTable.rowsWhere(
    'siteRef',
    sites.map(({ siteRef }) => siteRef ?? ''),
  );
  const replaces = { condition: `companyUuid = ? AND ${condition}`, values: [download.company.uuid, ...values] };
  return [{ ...rows!, replaces }];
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
