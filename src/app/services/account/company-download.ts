import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { ListStore } from '../relay/list-store';
import { type CallOptions, MarloRelayService } from '../relay/marlo-relay.service';
import { Refusal, serverErrorDetails } from '../relay/relay-failure';
import { Company, type CompanyEntry, isCompanyList } from './company';
import { MarloCompanyService } from './marlo-company.service';
import { UserContexts } from './user-context';

interface CompanyDownloadOptions extends CallOptions {
  /** Keeps the companies that the reply lacks. */
  readonly keepsOthers?: boolean;
  /** Called when the companies have arrived, before they are stored. */
  readonly onReceived?: () => void;
}

/** Downloads the companies that the user may work in. */
@Service()
export class CompanyDownload {
  private readonly companies = inject(MarloCompanyService);
  private readonly contexts = inject(UserContexts);
  private readonly lists = inject(ListStore);
  private readonly relay = inject(MarloRelayService);

  /** Stores the companies. Returns false, and stores nothing, if the back office sends no list. */
  async refresh({ keepsOthers = false, onReceived, ...options }: CompanyDownloadOptions = {}): Promise<boolean> {
    const { assertSameUser } = this.contexts.capture();
    const reply = await this.relay.call<{ companies: CompanyEntry[] }>(Endpoint.getCompanies, {}, options);
    const { statusCode, statusMessage, companies } = reply;
    if (statusCode !== RelayResponseStatusCode.success)
      throw new Refusal('Server Error', serverErrorDetails(statusMessage));
    if (!companies) return false;
    if (!isCompanyList(companies)) throw new Refusal('Server Error', 'The list of companies is unreadable');
    onReceived?.();
    const entries = [...new Map(companies.map(entry => [Number(entry.id), entry])).values()]; // each company once
    await this.lists.enqueue(async () => {
      assertSameUser();
      if (keepsOthers) await this.companies.merge(entries);
      else await this.companies.saveAll(entries.map(entry => Company.fromServerResponse(entry)));
    });
    return true;
  }
}
