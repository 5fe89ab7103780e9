import { computed, inject, signal } from '@angular/core';
import { produce } from 'immer';
import { differ, withChanges } from '../../infrastructure/utils/changes';
import { type Html, html } from '../../infrastructure/utils/html';
import { joinWhileBusy } from '../../infrastructure/utils/concurrency';
import { MarloAlertService } from '../overlays/marlo-alert.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { DocumentStore, StoredDocument } from './document-store';
import { MarloAttachmentService } from './marlo-attachment.service';
import { MarloTabsService } from './marlo-tabs.service';
import type { Photo } from './photo';

interface Open<T> {
  readonly document: T;
  readonly photos: readonly Photo[];
  /** Restored when the user discards the changes. */
  readonly asOpened: T;
}

/** Edits the open document of one kind. */
export abstract class DocumentEditor<T extends StoredDocument> {
  protected readonly alerts = inject(MarloAlertService);
  protected readonly toasts = inject(MarloToastsService);
  protected readonly tabs = inject(MarloTabsService);
  private readonly attachments = inject(MarloAttachmentService);

  protected abstract readonly store: DocumentStore<T>;

  protected readonly open = signal<Open<T> | undefined>(undefined);
  /** The last save: resolves to true if the document was stored and may be closed. */
  protected storing?: Promise<boolean>;
  /** The user is already leaving the page, so a save that completes now must not go back once more. */
  private isLeaving = false;

  /** Stays set after the document is closed, until the next one is opened. */
  readonly current = computed(() => this.open()?.document);

  /** Recalculates what depends on other data. Called when opening, after every change and again before saving. */
  protected withDerivedValues(document: T): T {
    return document;
  }

  /** Checks the document and shows the user what is wrong. If it fills in something missing, it is called again. */
  protected abstract mayBeSaved(document: T): Promise<boolean>;
  protected abstract tellSaved(document: T): void;

  /** Makes a document with its children the open one. Navigate to its page only after this has succeeded. */
  async setCurrent(document: T): Promise<void> {
    const photos = await this.attachments.getKeysForDocument(document.uuid);
    const current = document._hasBeenSent ? document : this.withDerivedValues(document);
    this.open.set({ document: current, photos, asOpened: current });
  }

  /** Changes the open document and marks it as changed, if that makes a difference. */
  edit(change: (draft: T) => void): void {
    const document = this.current();
    const changed = document && produce(document, draft => change(draft as T));
    if (changed && differ(changed, document)) this.put(changed);
  }

  /** Saves the open document and closes it, or shows why it can't be saved. A second tap joins the first. */
  readonly validateAndSave = joinWhileBusy(async () => {
    this.storing = this.checkAndStore();
    if ((await this.storing) && !this.isLeaving) await this.tabs.close();
  });

  /** Whether the document may be closed. Asks about unsaved changes, but only once if called twice. */
  readonly mayLeave = joinWhileBusy(async () => {
    this.isLeaving = true;
    await this.storing?.catch(() => false); // after a successful save there is nothing to ask
    this.isLeaving = false;
    const open = this.open();
    if (!open?.document._isDirty) return true;
    if (!(await this.mayDiscard(open.document))) return false;
    await this.discard(open.asOpened);
    return true;
  });

  /** Asks the user whether to discard the changes. `besides` mentions further consequences. */
  protected mayDiscard(_document: T, besides: Html | string = ''): Promise<boolean> {
    const question = html`Do you want to discard your changes?${besides}`;
    return this.alerts.ask('Unsaved Changes', question, 'Discard', 'danger');
  }

  protected discard(asOpened: T): Promise<void> {
    this.open.update(open => open && { ...open, document: marked(asOpened, { _isDirty: false }) });
    return Promise.resolve();
  }

  protected put(document: T, changes: Partial<Open<T>> = {}): void {
    const changed = this.withDerivedValues(marked(document, { _isDirty: true }));
    this.open.update(open => open && { ...open, ...changes, document: changed });
  }

  private async checkAndStore(): Promise<boolean> {
    const checked = this.open()!;
    if (!(await this.mayBeSaved(checked.document))) return false;
    return this.open() === checked ? this.storeOpen(checked) : this.checkAndStore();
  }

  private async storeOpen(open: Open<T>): Promise<boolean> {
    const saved = await this.store
      .saveEdited(this.withDerivedValues(open.document), open.photos)
      .catch(this.toasts.reportError);
    if (!saved) return false;
    const isAsSaved = this.open() === open;
    if (isAsSaved) this.open.set({ ...open, document: saved, asOpened: saved });
    else this.keepWhatWasTyped(saved);
    this.tellSaved(saved);
    return isAsSaved;
  }

  /** Keeps what the user has typed while the document was being saved. */
  private keepWhatWasTyped(saved: T): void {
    this.open.update(open => {
      if (open?.document.uuid !== saved.uuid) return open;
      const typed = withChanges(open.document, this.store.savedMarks);
      return { ...open, document: marked(typed, { _isDirty: true }), asOpened: saved };
    });
  }
}

function marked<T extends StoredDocument>(document: T, marks: Partial<StoredDocument>): T {
  return withChanges(document, marks as Partial<T>);
}
