import { inject, Service } from '@angular/core';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import type { Company } from '../account/company';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { DownloadedList, RequestedList } from './downloaded-list';
import { GenericRequest } from './generic-request';
import { ListStore } from './list-store';
import { MarloRelayService } from './marlo-relay.service';
import { fieldsOf, type RelayReply } from './relay-reply';

/** The one road of downloaded lists: all of a list is stored with its stamp, or nothing. */
@Service()
export class MarloDownloadService {
  private readonly relay = inject(MarloRelayService);
  private readonly companies = inject(MarloCompanyService);
  private readonly store = inject(ListStore);
  private readonly toasts = inject(MarloToastsService);
  private readonly underWay = new Map<string, Promise<void>>();

  /**
   * Downloads a list of the current company and stores it. A second request for the same list joins the one under way.
   * Rejects when it could not be had or another company is current by then; the user has been told what they need to know.
   */
  async download<Entry>(list: DownloadedList<Entry>): Promise<void> {
    const company = this.companies.requireCurrentCompany();
    const name = JSON.stringify([company.uuid, list.endpoint, list.payload]);
    const run = this.underWay.get(name) ?? this.run(list, company).finally(() => this.underWay.delete(name));
    this.underWay.set(name, run);
    await run;
  }

  /** Asks for a list of the current company without storing it. Rejects as `download` does. */
  async request<Entry>(
    list: RequestedList,
    company = this.companies.requireCurrentCompany(),
  ): Promise<readonly Entry[]> {
    const body = { ...new GenericRequest(company.id), ...list.payload };
    const reply = fieldsOf(await this.relay.call(list.endpoint, body));
    this.companies.mustBeCurrent(company);
    return this.entriesOf(list, reply);
  }

  private async run<Entry>(list: DownloadedList<Entry>, company: Company): Promise<void> {
    const askedAt = new Date().toISOString();
    const entries = await this.request<Entry>(list, company);
    await this.store.store(company, list.stamp ? { [list.stamp]: askedAt } : {}, keysOf =>
      list.rows(entries, { company, askedAt, keysOf }),
    );
  }

  private entriesOf<Entry>({ name, member, explain }: RequestedList, reply: RelayReply): readonly Entry[] {
    const refusal = `Something went wrong getting ${name}.`;
    if (reply.statusCode !== RelayResponseStatusCode.success) {
      this.toasts.error(refusal, explain?.(reply.statusMessage ?? ''));
      throw new Error(refusal);
    }
    const entries = (reply as Record<string, unknown>)[member];
    if (!Array.isArray(entries)) throw new Error(`The back office's reply has no "${member}"`);
    return entries as Entry[];
  }
}
