import { computed, inject, Service, signal } from '@angular/core';
import { OutboxMode, TabsMode } from '../../infrastructure/enums/documents';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import type { StoredDocument } from '../../services/document/document-store';
import { type DocumentKind, mayHaveArrived, type OutboxItem } from '../../services/outbox/document-kind';
import { MarloOutboxService } from '../../services/outbox/marlo-outbox.service';
import { UnconfirmedDocuments } from '../../services/outbox/unconfirmed-documents';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { PickListItem } from '../../services/reference/pick-list-item';
import { documentKinds } from './document-kinds';

/** The documents of one kind, from the Outbox or from Sent Items. */
export interface KindList {
  readonly kind: DocumentKind;
  readonly items: readonly OutboxItem[];
}

interface Loaded {
  readonly companyUuid: string | undefined;
  readonly lists: readonly KindList[];
}

/** The lists of the outbox page: documents that wait to be sent, or those that have been. */
@Service({ autoProvided: false })
export class OutboxLists {
  private readonly companies = inject(MarloCompanyService);
  private readonly outbox = inject(MarloOutboxService);
  private readonly toasts = inject(MarloToastsService);
  private readonly unconfirmed = inject(UnconfirmedDocuments);
  private readonly kinds = inject(documentKinds);

  readonly place = signal(this.outbox.mode());
  readonly showsSent = computed(() => this.place() !== OutboxMode.outbox);
  /** The kind of documents to list. `tabsMode` is 0 both for deliveries and by default, so 0 means all. */
  readonly filter = signal<TabsMode>(this.outbox.tabsMode() || TabsMode.all);

  private readonly loaded = signal<Loaded | undefined>(undefined);
  /** The latest `load` while it is running. Set from the start, because the page calls `load` as soon as it opens. */
  private readonly loading = signal<Promise<void> | undefined>(Promise.resolve());
  readonly areLoading = computed(() => !this.loaded() && !!this.loading());
  readonly haveFailed = computed(() => !this.loaded() && !this.loading());

  private readonly lists = computed(() => this.loaded()?.lists ?? []);
  /** Whether the lists are up to date and belong to the current company. Only then may the user act on them. */
  readonly areCurrent = computed(
    () => !this.loading() && !!this.loaded() && this.loaded()!.companyUuid === this.companies.currentCompany()?.uuid,
  );
  /** The kinds that the user may use. */
  readonly available = computed(() => this.lists().filter(({ kind }) => kind.isAvailable()));
  readonly shown = computed(() => this.available().filter(({ kind }) => this.isShown(kind)));

  readonly filterOptions = computed(() => {
    const total = this.lists().reduce((sum, { items }) => sum + items.length, 0);
    return [
      ...this.available().map(list => new PickListItem(list.kind.family.mode, labelOf(list))),
      new PickListItem(TabsMode.all, `All (${total})`),
    ];
  });

  isShown({ family }: DocumentKind): boolean {
    return this.filter() === TabsMode.all || this.filter() === family.mode;
  }

  show(place: OutboxMode): Promise<void> {
    if (place === this.place()) return Promise.resolve();
    this.place.set(place);
    this.loaded.set(undefined); // unsent documents must never appear under "Sent Items"
    return this.load();
  }

  /** Reads the lists from the database. If it is called again meanwhile, only the last call counts. */
  load(): Promise<void> {
    const loading: Promise<void> = this.read()
      .catch(this.toasts.reportError)
      .then(loaded => {
        if (this.loading() !== loading) return;
        this.loaded.set(loaded);
        this.loading.set(undefined);
      });
    this.loading.set(loading);
    return loading;
  }

  /** Resolves once nothing is loading. */
  async whenLoaded(): Promise<void> {
    const loading = this.loading();
    await loading;
    if (loading !== this.loading()) await this.whenLoaded();
  }

  remove(documents: readonly StoredDocument[]): void {
    const gone = new Set(documents.map(({ uuid }) => uuid));
    this.loaded.update(
      loaded =>
        loaded && {
          ...loaded,
          lists: loaded.lists.map(({ kind, items }) => ({
            kind,
            items: items.filter(({ document }) => !gone.has(document.uuid)),
          })),
        },
    );
  }

  private async read(): Promise<Loaded> {
    const companyUuid = this.companies.currentCompany()?.uuid;
    const sent = this.showsSent();
    const unconfirmed = sent ? new Set() : await this.unconfirmed.getAll();
    const lists: KindList[] = [];
    for (const kind of this.kinds) {
      const items = (await kind.list(sent)).map(item =>
        unconfirmed.has(item.document.uuid) ? { ...item, remarks: [mayHaveArrived, ...(item.remarks ?? [])] } : item,
      );
      lists.push({ kind, items });
    }
    return { companyUuid, lists };
  }
}

export function labelOf({ kind, items }: KindList): string {
  return `${kind.family.plural} (${items.length})`;
}
