import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import type { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { getCssVariable } from '../../../infrastructure/utils/colours';
import { withChanges } from '../../../infrastructure/utils/changes';
import { ifSlow } from '../../../infrastructure/utils/concurrency';
import { localDay } from '../../../infrastructure/utils/dates';
import { stringEqualsIgnoreCase } from '../../../infrastructure/utils/text';
import { ReportedError } from '../../../infrastructure/utils/errors';
import { Foreground } from '../../../platform/foreground';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { UserContexts } from '../../../services/account/user-context';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { EditedRecord } from '../../../services/relay/edited-record';
import { ListRefusal, UnreadableList } from '../../../services/relay/relay-failure';
import type { EntryOutcome } from '../dialog/entry-outcome';
import type { DiaryEntry } from './diary-entry';
import { DiaryStore } from './diary-store';
import { DiaryUpdates } from './diary-updates';
import { LinkedRecords } from './linked-records';
import { moveQuestion } from './entry-move';
import { customPrefix, type EventTypeColor } from './entry-type';
import { newEntry } from './new-entry';
import { groupByDay } from './schedule-day';

/** The current company's diary: downloads, shows and changes its entries. */
@Service()
export class MarloDiaryService {
  private readonly alerts = inject(MarloAlertService);
  private readonly contexts = inject(UserContexts);
  private readonly linkedRecords = inject(LinkedRecords);
  private readonly companies = inject(MarloCompanyService);
  private readonly identities = inject(MarloIdentityService);
  private readonly modals = inject(MarloModalService);
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly store = inject(DiaryStore);
  private readonly toasts = inject(MarloToastsService);
  private readonly updates = inject(DiaryUpdates);
  private readonly once = this.contexts.skipWhileBusy();

  private readonly stored = signal<readonly DiaryEntry[]>([]);
  readonly entries = this.stored.asReadonly();
  readonly days = computed(() => groupByDay(this.entries()));

  /** The last download has failed, so the stored entries may be outdated or missing. */
  readonly hasFailed = signal(false);
  /** Today's date. The diary can stay open overnight. */
  readonly today = signal(localDay(new Date()));

  private readonly colors = signal<readonly EventTypeColor[]>([]);
  /** The company's own categories, each with its colour. */
  readonly customColors = computed(() => this.colors().filter(({ type }) => type.startsWith(customPrefix)));

  private readonly companyUuid = computed(() => this.companies.currentCompany()?.uuid);
  /** The entry last opened, even if it has been deleted since. Compare it by `id`: downloads create new records. */
  readonly activeEntry = linkedSignal<string | undefined, DiaryEntry | null>({
    source: this.companyUuid,
    computation: () => null, // ids are only unique within a company
  });

  private readonly refreshes = signal(0);
  /** Whether the user has to wait for a download. */
  readonly isRefreshing = computed(() => this.refreshes() > 0);
  /** Whether a download is running. If it is slow, the user can already see the stored entries. */
  readonly isDownloading = signal(false);

  /** The last change could not be looked up, so the diary may lack it. */
  private isUnconfirmed = false;

  constructor() {
    inject(Foreground).onReturn(() => this.today.set(localDay(new Date())));
  }

  isActive({ id }: DiaryEntry): boolean {
    return id !== null && id === this.activeEntry()?.id;
  }

  /**
   * Downloads the diary. If that fails, shows an error and keeps the stored entries. If the download is slow, resolves
   * as soon as the stored entries are shown; the new ones replace them later.
   */
  async refresh(): Promise<void> {
    const stored = Promise.withResolvers<void>();
    const download = ifSlow(this.download(), async () => {
      if ((await this.read()) && this.entries().length) stored.resolve();
    });
    await this.whileRefreshing(Promise.race([download, stored.promise]));
  }

  private whileRefreshing<T>(work: Promise<T>): Promise<T> {
    this.refreshes.update(count => count + 1);
    return work.finally(() => this.refreshes.update(count => count - 1));
  }

  /**
   * Downloads the entries and the colours of their types. Returns false if the entries can't be downloaded. Sends both
   * requests at once: on a dead connection, each takes two minutes to fail.
   */
  private async download(): Promise<boolean> {
    this.isDownloading.set(true);
    const colors = this.store.downloadColors().catch(async (error: unknown) => {
      // Some back offices refuse this request, and the diary works without it.
      if (!(error instanceof ListRefusal) || error instanceof UnreadableList)
        await this.tellFailure(error, "Couldn't get Event Types from Server.", 'warning');
    });
    const entries = this.store.download().then(
      () => true,
      async (error: unknown) => {
        await this.tellFailure(error, "Couldn't sync Diary Entries", 'danger');
        return false;
      },
    );
    const [isNew] = await Promise.all([entries, colors]);
    this.hasFailed.set(!isNew);
    const isRead = await this.read();
    this.isDownloading.set(false);
    return isRead && isNew;
  }

  private async tellFailure(error: unknown, message: string, color: string): Promise<void> {
    if (!(error instanceof ReportedError)) await this.plainToasts.show(message, { color });
  }

  private async read(): Promise<boolean> {
    try {
      const [colors, entries] = await Promise.all([this.store.getColors(), this.store.getAll()]);
      const colorOf = colorsByType(colors);
      this.today.set(localDay(new Date()));
      this.colors.set(colors);
      this.stored.set(entries.map(entry => withChanges(entry, { color: colorOf(entry.entryType) })));
      return true;
    } catch (error) {
      this.toasts.reportError(error);
      this.stored.set([]);
      return false;
    }
  }

  /** Changes an entry of any company. Returns its id. Rejects with an error that the caller must show. */
  async perform(action: DiaryEntryAction, changed: DiaryEntry, record?: EditedRecord<DiaryEntry>): Promise<number> {
    const diary = { before: this.entries(), lookUp: (company: Company) => this.lookUp(company) };
    const id = await this.updates.perform(action, changed, diary, record);
    this.toasts.success('Changes Saved', 'Changes saved successfully!');
    return id;
  }

  /** Fetches a diary to look up a change. Also shows it if it is the current one: somebody else may have changed it. */
  private async lookUp(company: Company): Promise<readonly DiaryEntry[]> {
    this.isUnconfirmed = true;
    const entries = await this.store.lookUp(company);
    this.isUnconfirmed = false;
    const isCurrent = () => this.companyUuid() === company.uuid;
    // Even if storing or reading fails, or the user switches to another company, the entries tell whether it was made.
    return isCurrent() && (await this.replaceAll(company, entries)) && isCurrent() ? this.entries() : entries;
  }

  private async replaceAll(company: Company, entries: readonly DiaryEntry[]): Promise<boolean> {
    try {
      await this.store.replaceAll(company, entries);
    } catch (error) {
      this.toasts.reportError(error);
      return false;
    }
    this.hasFailed.set(false);
    return this.read();
  }

  /**
   * Downloads the diary after a change. Unlike `refresh`, always waits for the new entries, because the stored ones
   * lack the change. Returns false if the download fails or another company is current by then.
   */
  async refreshAfterChange({ companyUuid }: DiaryEntry): Promise<boolean> {
    const isCurrent = () => this.companyUuid() === companyUuid;
    return isCurrent() && (await this.whileRefreshing(this.download())) && isCurrent();
  }

  /** Downloads the diary if nobody knows whether the last change to the entry was made. */
  async refreshIfUnconfirmed(entry: DiaryEntry): Promise<void> {
    if (!this.isUnconfirmed) return;
    this.isUnconfirmed = false;
    await this.refreshAfterChange(entry);
  }

  confirmMove(entry: DiaryEntry, start: Date, decline: string): Promise<boolean> {
    const question = moveQuestion(entry, start);
    return this.alerts.ask(['Confirm Move', entry.purpose], question, 'Yes, Move', 'primary', decline);
  }

  async entryTapped(entry: DiaryEntry): Promise<void> {
    await this.once(() => this.show(entry));
  }

  /** Opens a new entry in the company's first category. */
  async add(): Promise<void> {
    const [category] = this.customColors();
    if (!category) {
      const details = this.colors().length
        ? 'Your company has no Categories for Diary Entries yet. They are added in Brimley.'
        : 'The Categories for Diary Entries have not been downloaded yet. Please refresh the diary.';
      this.toasts.info('No Categories', details);
      return;
    }
    const entry = newEntry({
      companyUuid: this.companies.requireCurrentCompany().uuid,
      arrangedFor: this.identities.identity()?.brimleyUserId ?? '',
      entryType: category.type,
    });
    await this.once(async () => {
      const changed = await this.launchDiaryEditor(entry);
      if (changed) await this.show(changed);
    });
  }

  /** Opens an entry, and reopens it after every change. */
  private async show(entry: DiaryEntry): Promise<void> {
    let shown: DiaryEntry | undefined = entry;
    while (shown) {
      this.activeEntry.set(shown);
      shown = await this.launchDiaryEditor(shown);
    }
  }

  /** Opens the entry's dialog. Returns the updated entry if it is to be shown again. */
  private async launchDiaryEditor(entry: DiaryEntry): Promise<DiaryEntry | undefined> {
    const { isSamePage } = this.contexts.capture();
    const { DiaryEntryEditorPage } = await import('../dialog/diary-entry-editor.page');
    if (!isSamePage()) return undefined;
    const modal = await this.modals.create({ component: DiaryEntryEditorPage, componentProps: { entry } });
    await modal.present();
    const { data } = await modal.onDidDismiss<EntryOutcome>();
    switch (data?.kind) {
      case 'tasks':
        await this.linkedRecords.launchTaskList(entry);
        return undefined;
      case 'opportunity':
        if (await this.linkedRecords.launchOpportunityEditor(entry)) await this.refreshAfterChange(entry);
        return undefined;
      case 'removed':
        await this.refreshAfterChange(entry);
        return undefined;
      case 'saved':
        if (!(await this.refreshAfterChange(entry)) || !isSamePage() || (await this.modals.getTop())) return undefined;
        return this.entries().find(({ id }) => id === data.id);
      case undefined:
        await this.refreshIfUnconfirmed(entry);
        return undefined;
    }
  }
}

/** Looks each type up once. One without a colour is shown in the theme's grey. */
function colorsByType(colors: readonly EventTypeColor[]): (type: string) => string {
  const known = new Map<string, string>();
  return type => {
    let color = known.get(type);
    if (color === undefined) {
      color = colors.find(other => stringEqualsIgnoreCase(other.type, type))?.color ?? '';
      if (!isColor(color)) color = getCssVariable('--ion-color-medium');
      known.set(type, color);
    }
    return color;
  };
}

function isColor(text: string): boolean {
  const { style } = document.createElement('i');
  style.color = text;
  return style.color !== '';
}
