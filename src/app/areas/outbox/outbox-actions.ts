import { inject, Service, signal } from '@angular/core';
import { html } from '../../infrastructure/utils/html';
import type { Company } from '../../services/account/company';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { UserContexts } from '../../services/account/user-context';
import { PageLock } from '../../services/app/page-lock';
import type { StoredDocument } from '../../services/document/document-store';
import { deliveries } from '../../services/outbox/document-families';
import { type DocumentKind, mayHaveArrived, type OutboxAction } from '../../services/outbox/document-kind';
import { type Batch, SendEngine, type SendResult, wentWell } from '../../services/outbox/send-engine';
import { UnconfirmedDocuments } from '../../services/outbox/unconfirmed-documents';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../services/overlays/marlo-loader.service';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { OutboxErrorPage } from './outbox-error.page';
import { type KindList, labelOf, OutboxLists } from './outbox-lists';
import { deleteQuestion, moveQuestion, progressOf } from './outbox-texts';

/** How long the completed progress list stays visible before the result replaces it, in milliseconds. */
const timeToRead = 500;

/** The actions of the outbox page. Only one runs at a time, and only while the lists are up to date. */
@Service({ autoProvided: false })
export class OutboxActions {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contexts = inject(UserContexts);
  private readonly engine = inject(SendEngine);
  private readonly lists = inject(OutboxLists);
  private readonly loader = inject(MarloLoaderService);
  private readonly modals = inject(MarloModalService);
  /** Keeps the user on the page while documents are sent, because other pages could change them. */
  private readonly pageLock = inject(PageLock);
  private readonly toasts = inject(MarloToastsService);
  private readonly unconfirmed = inject(UnconfirmedDocuments);

  private readonly clearing = signal(false);
  readonly isClearing = this.clearing.asReadonly();

  sendAll(): Promise<void> {
    return this.act(async company => {
      const lists = this.lists.available();
      if (lists.every(({ items }) => !items.length)) {
        this.toasts.info('Nothing to Send', 'There is nothing in the Outbox');
        return;
      }
      const hasNoChoice = lists.every(({ kind }) => kind.family === deliveries);
      const isRisky = lists.some(({ items }) => items.some(({ remarks }) => remarks?.includes(mayHaveArrived)));
      const chosen = hasNoChoice && !isRisky ? lists : await this.chooseForSending(lists, isRisky);
      if (chosen) await this.pageLock.during(() => this.prepareAndSend(chosen, company));
    });
  }

  sendOne(kind: DocumentKind, document: StoredDocument): Promise<void> {
    return this.act(company =>
      this.pageLock.during(async () => {
        const batch = await this.prepare(kind, [document], company, true);
        if (!batch?.documents.length) return;
        const { name, sentAs = name } = kind.family;
        const [result] = await this.loader.during(`Sending ${sentAs}...`, () => this.engine.send([batch], company));
        await this.lists.load();
        kind.tellOutcome(batch.documents[0]!, result!.outcome);
      }),
    );
  }

  open(kind: DocumentKind, document: StoredDocument): Promise<void> {
    return this.act(() => kind.open(document));
  }

  run({ run }: OutboxAction): Promise<void> {
    return this.act(async () => {
      if (await run()) await this.lists.load();
    });
  }

  /** Moves a document from the Outbox to Sent Items, or back. */
  move(kind: DocumentKind, document: StoredDocument): Promise<void> {
    return this.act(async () => {
      const sent = !this.lists.showsSent();
      const header = sent ? 'Move to Sent Items' : 'Move to Outbox';
      if (!(await this.alerts.ask(header, moveQuestion(kind.family, sent), 'Move', 'warning'))) return;
      await kind.move(document, sent);
      await this.unconfirmed.forget([document.uuid]);
      this.lists.remove([document]);
      this.toasts.success('Moved!');
    });
  }

  deleteOne(kind: DocumentKind, document: StoredDocument): Promise<void> {
    return this.act(async () => {
      const question = deleteQuestion(kind.family, this.lists.showsSent());
      if (!(await this.alerts.ask(kind.family.deleteTitle, question, 'Delete', 'danger'))) return;
      await kind.deleteAll([document]);
      await this.unconfirmed.forget([document.uuid]);
      this.lists.remove([document]);
      this.toasts.success('Done!');
    });
  }

  clear(): Promise<void> {
    return this.act(async () => {
      const lists = this.lists.available();
      if (lists.every(({ items }) => !items.length)) {
        this.toasts.info('Nothing to Clear', 'There is nothing in Sent Items');
        return;
      }
      const chosen = await this.alerts.choose({
        header: 'Clear Sent Items',
        message: html`What would you like to clear?<br /><br /><strong>This cannot be undone!</strong>`,
        choices: this.choicesOf(lists.filter(({ kind }) => kind.mayBeCleared())),
        agree: 'Clear',
        color: 'danger',
        onNone: () => this.toasts.hint('Nothing to Clear', 'Please select at least one document type to clear'),
      });
      if (chosen && (await this.deleteAll(chosen))) this.toasts.success('All Done!', 'Sent Items cleared');
    });
  }

  /**
   * Runs a task as soon as the lists have loaded, unless another one is running or the user has left them. Passes on
   * the company whose documents are listed, as a notification can switch the current one while the user answers a
   * question.
   */
  private async act(task: (company: Company) => Promise<void>): Promise<void> {
    const company = this.companies.currentCompany();
    const { isSamePage } = this.contexts.capture();
    const place = this.lists.place();
    await this.engine.exclusively(async () => {
      await this.lists.whenLoaded();
      if (company && this.lists.areCurrent() && this.lists.place() === place && isSamePage()) await task(company);
    });
  }

  private chooseForSending(lists: readonly KindList[], isRisky: boolean): Promise<KindList[] | undefined> {
    const warning = html`<br /><br /><strong>Some items may have arrived already.</strong> Please look in Brimley before you
      send them again.`;
    return this.alerts.choose({
      header: 'Send to Brimley',
      message: html`What would you like to send?${isRisky ? warning : ''}`,
      choices: this.choicesOf(lists),
      agree: 'Send',
      onNone: () => this.toasts.hint('Nothing to Send', 'Please select at least one document type to send'),
    });
  }

  private choicesOf(lists: readonly KindList[]) {
    return lists.map(list => ({
      value: list,
      label: labelOf(list),
      isTicked: list.items.length > 0 && this.lists.isShown(list.kind),
      isDisabled: !list.items.length,
    }));
  }

  /** All or nothing: returns undefined if any of the documents can't be sent. */
  private async prepareAll(chosen: readonly KindList[], company: Company): Promise<Batch[] | undefined> {
    const batches: Batch[] = [];
    for (const { kind, items } of chosen) {
      const documents = items.map(({ document }) => document);
      const batch = await this.prepare(kind, documents, company, false);
      if (!batch) return undefined;
      if (batch.documents.length) batches.push(batch);
    }
    return batches.length ? batches : undefined;
  }

  /** Returns undefined after telling the user why the documents can't be sent. */
  private async prepare(
    kind: DocumentKind,
    listed: readonly StoredDocument[],
    company: Company,
    isAlone: boolean,
  ): Promise<Batch | undefined> {
    const documents = await kind.prepare(await this.readAgain(kind, listed), isAlone);
    if (!documents?.length) await this.lists.load(); // they may be marked with a problem now, or have gone
    if (this.companies.currentCompany()?.uuid === company.uuid) return documents && { kind, documents };
    this.toasts.warning('Nothing Was Sent', 'You switched to another company before the items could be sent.');
    return undefined;
  }

  /**
   * Reads listed documents from the database again, since a download may have changed them. Returns none if the user
   * has switched to another company: `prepare` would compare them with that company's records.
   */
  private async readAgain(kind: DocumentKind, listed: readonly StoredDocument[]): Promise<StoredDocument[]> {
    const uuids = new Set(listed.map(({ uuid }) => uuid));
    const items = await kind.list(this.lists.showsSent());
    return items.map(({ document }) => document).filter(({ uuid }) => uuids.has(uuid));
  }

  private async prepareAndSend(chosen: readonly KindList[], company: Company): Promise<void> {
    const batches = await this.prepareAll(chosen, company);
    if (!batches) return;
    const families = batches.map(({ kind }) => kind.family);
    const results = await this.loader.during(
      progressOf(families, []),
      say => this.engine.send(batches, company, done => say(progressOf(families, done))),
      timeToRead,
    );
    await this.lists.load();
    if (results.every(wentWell)) this.toasts.success('All Sent Successfully');
    else await this.report(results);
  }

  private async report(results: readonly SendResult[]): Promise<void> {
    const modal = await this.modals.create({ component: OutboxErrorPage, componentProps: { results } });
    await this.toasts.close(); // the report repeats the error that this card shows
    await modal.present();
  }

  /** Deletes the sent documents. Returns false if some could not be deleted; those stay listed. */
  private async deleteAll(lists: readonly KindList[]): Promise<boolean> {
    this.clearing.set(true);
    try {
      const deletions = lists.map(async ({ kind, items }) => {
        const sent = items.map(({ document }) => document).filter(({ _hasBeenSent }) => _hasBeenSent);
        await kind.deleteAll(sent);
        this.lists.remove(sent);
        return true;
      });
      return (await Promise.all(deletions.map(done => done.catch(this.toasts.reportError)))).every(Boolean);
    } finally {
      this.clearing.set(false);
    }
  }
}
