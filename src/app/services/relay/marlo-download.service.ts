import { inject, Service } from '@angular/core';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import type { Company } from '../account/company';
import { MarloCompanyService } from '../account/marlo-company.service';
import { UserContexts } from '../account/user-context';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type {
  DownloadedList,
  DownloadedLists,
  ListRequest,
  ReplyList,
  RequestedList,
  StoredList,
} from './downloaded-list';
import { ListStore } from './list-store';
import { MarloRelayService } from './marlo-relay.service';
import { decipherErrorMessage, ListRefusal, UnreadableList } from './relay-failure';
import { readEntries, type RelayReply } from './relay-reply';

export interface DownloadOptions {
  /** Doesn't show errors. The caller must do that, with the texts in the error. */
  readonly isQuiet?: boolean;
}

export interface RequestOptions extends DownloadOptions {
  /** By default the current company. The request then fails if the user switches to another one meanwhile. */
  readonly company?: Company;
}

/** A running request for a list. */
interface PendingRequest {
  readonly endpoint: Endpoint;
  /** A record of the list has changed in the back office since it was requested. */
  isOutdated: boolean;
}

/** A running download, shared by all callers. */
interface Run {
  readonly quiet: Promise<void>;
  /** The same, but shows an error to the user: once for all callers. */
  told?: Promise<void>;
}

/** Downloads lists. Each is stored with its refresh time in one transaction. */
@Service()
export class MarloDownloadService {
  private readonly relay = inject(MarloRelayService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contexts = inject(UserContexts);
  private readonly store = inject(ListStore);
  private readonly toasts = inject(MarloToastsService);
  private readonly underWay = new Map<string, Run>();
  private readonly pendingRequests = new Set<PendingRequest>();

  /**
   * Downloads and stores a list of the current company, or joins a running download of it. Rejects if that fails or the
   * user switches to another company. Unless `isQuiet` is set, errors have then been shown.
   */
  async download<Entry>(
    list: DownloadedList<Entry> | DownloadedLists,
    { isQuiet = false }: DownloadOptions = {},
  ): Promise<void> {
    const company = this.companies.requireCurrentCompany();
    const name = nameOf(list, company);
    const run = this.underWay.get(name) ?? this.start(name, list, company);
    await (isQuiet ? run.quiet : (run.told ??= this.telling(run.quiet)));
  }

  /**
   * Runs a change to a record in the back office. `lists` are the endpoints of all lists that show the change. Running
   * requests for them are repeated: storing an older reply would undo the change on this device. Store the change with
   * `ListStore.enqueue`, which waits for replies that are already being stored. If somebody else signs in meanwhile,
   * rejects without telling that user anything.
   */
  async invalidateAfter<T>(lists: readonly Endpoint[], change: () => Promise<T>): Promise<T> {
    const { assertSameUser } = this.contexts.capture();
    try {
      return await change();
    } catch (error) {
      assertSameUser();
      throw error;
    } finally {
      this.invalidate(lists);
    }
  }

  /** Repeats running requests for these lists. Call it after something else has changed them in the back office. */
  invalidate(lists: readonly Endpoint[]): void {
    for (const pending of this.pendingRequests) pending.isOutdated ||= lists.includes(pending.endpoint);
  }

  /** Fetches a list without storing it. Handles errors like `download`. */
  request<Entry>(list: RequestedList, { company, isQuiet = false }: RequestOptions = {}): Promise<readonly Entry[]> {
    const asked = company ?? this.companies.requireCurrentCompany();
    const entries = this.repeatIfOutdated(list, async () =>
      entriesOf<Entry>(list, list, await this.ask(list, asked, !company)),
    );
    return isQuiet ? entries : this.telling(entries);
  }

  private telling<T>(work: Promise<T>): Promise<T> {
    return work.catch((error: unknown) => {
      throw this.toasts.reportAndWrap(error);
    });
  }

  private start<Entry>(name: string, list: DownloadedList<Entry> | DownloadedLists, company: Company): Run {
    const lists = 'lists' in list ? list.lists : [list as StoredList<never>];
    const work = this.repeatIfOutdated(list, pending => this.refresh(list, lists, company, pending));
    const run = { quiet: work.finally(() => this.underWay.delete(name)) };
    this.underWay.set(name, run);
    return run;
  }

  private async repeatIfOutdated<T>(list: ListRequest, work: (pending: PendingRequest) => Promise<T>): Promise<T> {
    const pending = { endpoint: list.endpoint, isOutdated: false };
    this.pendingRequests.add(pending);
    const [outcome] = await Promise.allSettled([work(pending)]);
    this.pendingRequests.delete(pending);
    if (pending.isOutdated) return this.repeatIfOutdated(list, work);
    if (outcome.status === 'rejected') throw outcome.reason;
    return outcome.value;
  }

  private async refresh(
    request: ListRequest & Pick<DownloadedLists, 'stamp'>,
    lists: readonly StoredList<never>[],
    company: Company,
    pending: PendingRequest,
  ): Promise<void> {
    const askedAt = new Date().toISOString();
    const reply = await this.ask(request, company);
    if (pending.isOutdated) return;
    const given = lists.map(list => ({ rows: list.rows, entries: entriesOf<never>(request, list, reply) }));
    await this.store.store(company, request.stamp ? { [request.stamp]: askedAt } : {}, async keysOf => {
      const made = given.map(({ rows, entries }) => rows(entries, { company, askedAt, keysOf }));
      return (await Promise.all(made)).flat();
    });
  }

  private async ask(request: ListRequest, company: Company, mustStayCurrent = true): Promise<RelayReply> {
    const body = { companyId: company.id, ...request.payload };
    const answer = this.relay.call(request.endpoint, body, { suppressErrors: true });
    const reply: RelayReply = await answer.finally(() => mustStayCurrent && this.companies.assertCurrent(company));
    const { statusCode, statusMessage } = reply;
    if (statusCode === RelayResponseStatusCode.success) return reply;
    const { title, details } = refusalTexts(request, String(statusMessage ?? ''));
    throw new ListRefusal(title, details, decipherErrorMessage(statusMessage, true));
  }
}

function nameOf({ endpoint, payload }: ListRequest, { uuid }: Company): string {
  return JSON.stringify([uuid, endpoint, payload]);
}

function entriesOf<Entry>(request: ListRequest, { member, nested }: ReplyList, reply: RelayReply): readonly Entry[] {
  const entries = readEntries<Entry>((reply as Record<string, unknown>)[member], nested);
  if (entries) return entries;
  const reason = "The server's reply could not be understood";
  const { title, details = reason } = refusalTexts(request, '');
  throw new UnreadableList(title, details, reason);
}

function refusalTexts({ name, refusal }: ListRequest, said: string): { title: string; details?: string } {
  return { title: `Something went wrong getting ${name}.`, ...refusal?.(said) };
}
