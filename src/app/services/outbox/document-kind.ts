import { inject } from '@angular/core';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import { formatDate } from '../../infrastructure/utils/dates';
import { type Html, html } from '../../infrastructure/utils/html';
import type { Company } from '../account/company';
import { MarloAppService } from '../app/marlo-app.service';
import type { DocumentStore, StoredDocument } from '../document/document-store';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { RelayReply } from '../relay/relay-reply';
import type { DocumentFamily } from './document-families';
import { MarloOutboxService } from './marlo-outbox.service';

/** A document as its row shows it. */
export interface OutboxItem<T extends StoredDocument = StoredDocument> {
  readonly document: T;
  /** The document has a problem. A warning icon replaces its picture. */
  readonly needsAttention?: boolean;
  readonly heading?: string;
  readonly lines?: readonly string[];
  /** Labelled values, shown in three columns. Wide ones take up two. */
  readonly facts?: readonly (readonly [caption: string, value: string, width?: 'wide'])[];
  readonly remarks?: readonly OutboxRemark[];
  readonly date?: string;
  readonly actions?: readonly OutboxAction[];
}

interface OutboxRemark {
  readonly text: string;
  readonly icon?: string;
  readonly color?: string;
}

export const movedByHand: OutboxRemark = { text: 'Was moved manually', icon: 'information-circle-outline' };

/** An action in addition to moving, sending and deleting. */
export interface OutboxAction {
  readonly text: string;
  readonly icon: string;
  readonly color: string;
  /** Keeps the swiped row open for the next action. */
  readonly staysOpen?: boolean;
  /** Returns true if the stored document has changed. */
  readonly run: () => Promise<boolean>;
}

/** Whether the back office sent the e-mail requested with a document. */
export interface EmailStatus {
  readonly purchaseOrderNumber?: string;
  /** Anything but true is a failure. */
  readonly success?: boolean;
}

/** The result of sending documents together. Either all of them are accepted, or none. */
export type SendOutcome =
  | { readonly isSent: true; readonly emailStates: readonly EmailStatus[] }
  | {
      readonly isSent: false;
      readonly reason: Html | string;
      /** The user has seen the reason already. */
      readonly isTold?: boolean;
      /** The reason tells the user what to do. */
      readonly isAdvice?: boolean;
      /** The back office may have received the documents all the same. */
      readonly mayHaveArrived?: boolean;
    };

/** Shown if the back office has accepted documents, but the device could not mark them as sent. */
export const moveToSentAdvice = html`Brimley has accepted these items, but they could not be marked as sent.<br /><br />Please
  move them to Sent Items yourself. <strong>Do not send them again.</strong>`;

/** Marks a document for which the back office's reply was lost, until it is sent again or moved. */
export const mayHaveArrived: OutboxRemark = {
  text: 'May have arrived already. Look in Brimley before you send it again.',
  icon: 'warning',
  color: 'danger',
};

/** Added to the reason if the back office's reply was lost. */
export const mayHaveArrivedAdvice = html`The items may have arrived all the same. Please look in Brimley before you send them
  again.`;

export interface SendReply extends RelayReply {
  readonly emailStates?: unknown;
}

/** Everything that the outbox needs to know about one kind of document. Each area implements its own. */
export abstract class DocumentKind<T extends StoredDocument = StoredDocument> {
  private readonly outbox = inject(MarloOutboxService);
  protected readonly toasts = inject(MarloToastsService);
  private readonly settings = inject(MarloAppService).appSettings;

  protected abstract readonly store: Pick<DocumentStore<T>, 'deleteAll' | 'move' | 'markSent'>;
  abstract readonly family: DocumentFamily;
  /** Whether the user has access to such documents in the current company. */
  isAvailable(): boolean {
    return this.outbox.isAvailable(this.family);
  }
  /** Whether the user may clear such documents out of Sent Items. */
  mayBeCleared(): boolean {
    return this.isAvailable();
  }

  /** The current company's documents that have been sent, or those that are waiting. */
  abstract list(sent: boolean): Promise<readonly OutboxItem<T>[]>;
  /** Opens the document in its own editor, as it is stored: a download may have changed it since it was listed. */
  abstract open(document: T): Promise<void>;

  /** Deletes all of the documents or, if that fails, none. */
  deleteAll(documents: readonly T[]): Promise<void> {
    return this.store.deleteAll(documents.map(({ uuid }) => uuid));
  }
  /** Moves the document manually to Sent Items, or back to the outbox. */
  move(document: T, sent: boolean): Promise<void> {
    return this.store.move(document, sent);
  }

  /**
   * Checks documents before they are sent, and may ask the user questions. Returns the documents to send, or undefined
   * after telling the user why they can't be sent.
   */
  prepare(documents: readonly T[], _isAlone: boolean): Promise<readonly T[] | undefined> {
    return Promise.resolve(documents);
  }

  abstract readonly endpoint: Endpoint;
  /** The body of the request, or the reason why the documents can't be sent. */
  abstract createRequest(documents: readonly T[], company: Company): Promise<object | CannotSend>;
  /** Called when the back office has accepted the documents. */
  markSent(documents: readonly T[]): Promise<void> {
    return this.store.markSent(documents.map(({ uuid }) => uuid));
  }
  /** Work to do after sending. Nothing waits for it. */
  followUp?(documents: readonly T[], company: Company): Promise<void>;
  /** Explains a refusal for which the back office sends no useful text. Returns undefined if its own text is enough. */
  explainRefusal?(reply: SendReply, company: Company): Promise<Html | undefined>;

  readonly unreadableReply: Html | string = html`<strong>An unknown error occurred</strong> <br /><br />
    Did not understand the Brimley Server's response`;

  /** Shows the result of sending a single document. */
  tellOutcome(_document: T, outcome: SendOutcome): void {
    const { name, sentAs = name } = this.family;
    if (outcome.isSent) this.toasts.success('All Done!', `${sentAs} sent successfully`);
    else if (!outcome.isTold) this.toasts.error("Something's Not Right", outcome.reason);
  }

  /** Formats a date according to the user's settings. */
  protected dateText(date: string): string {
    return formatDate(date, this.settings().dateDisplayFormat);
  }
}

/** Why documents cannot be sent after all. */
export class CannotSend {
  constructor(readonly reason: string) {}
}
