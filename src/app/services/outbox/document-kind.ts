import { inject, type Signal } from '@angular/core';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import { formatDate } from '../../infrastructure/utils/dates';
import { type Html, html } from '../../infrastructure/utils/html';
import type { Company } from '../account/company';
import { MarloAppService } from '../app/marlo-app.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { RelayReply } from '../relay/relay-reply';
import type { DocumentFamily } from './document-families';

/** What the outbox needs to know of any document. */
export interface OutboxDocument {
  readonly uuid: string;
  readonly _hasBeenSent: boolean;
}

/** A document as its row shows it. */
export interface OutboxItem<T extends OutboxDocument = OutboxDocument> {
  readonly document: T;
  /** Something is wrong with the document: a warning stands in place of the picture. */
  readonly needsAttention?: boolean;
  readonly heading?: string;
  readonly lines?: readonly string[];
  /** Values with their captions, three to a line unless marked otherwise. */
  readonly facts?: readonly (readonly [caption: string, value: string, width?: 'wide'])[];
  readonly remarks?: readonly OutboxRemark[];
  readonly date?: string;
  readonly actions?: readonly OutboxAction[];
}

export interface OutboxRemark {
  readonly text: string;
  readonly icon?: string;
  readonly color?: string;
}

export const movedByHand: OutboxRemark = { text: 'Was moved manually', icon: 'information-circle-outline' };

/** What only documents of this kind offer, besides moving, sending and deleting them. */
export interface OutboxAction {
  readonly text: string;
  readonly icon: string;
  readonly color: string;
  /** The row stays open, for what is done next. */
  readonly staysOpen?: boolean;
  /** Gives true when the stored document has changed. */
  readonly run: () => Promise<boolean>;
}

/** Whether the back office could send the e-mail that was asked for with a document. */
export interface EmailStatus {
  readonly purchaseOrderNumber: string;
  /** Anything but true is a failure. */
  readonly success?: boolean;
}

/** What has become of documents that were sent together: all are taken, or none. */
export type SendOutcome =
  | { readonly isSent: true; readonly emailStates: readonly EmailStatus[] }
  | {
      readonly isSent: false;
      readonly reason: Html | string;
      /** The user has seen the reason already. */
      readonly isTold?: boolean;
      /** The reason is the app's own, and says what the user has to do. */
      readonly isAdvice?: boolean;
    };

/** The reason where the back office has taken documents that the device could not mark. */
export const mustBeMoved = html`Brimley has accepted these items, but they could not be marked as sent.<br /><br />Please
  move them to Sent Items yourself. <strong>Do not send them again.</strong>`;

/** Added to the reason where the answer of the back office has been lost. */
export const mayHaveArrived = html`The items may have arrived all the same. Please look in Brimley before you send them
  again.`;

export interface SendReply extends RelayReply {
  readonly emailStates?: readonly EmailStatus[] | null;
}

/**
 * All that the outbox knows of one kind of document. Each area describes its own; the page, the prompts and the sending
 * work on what is described here.
 */
export abstract class DocumentKind<T extends OutboxDocument = OutboxDocument> {
  protected readonly toasts = inject(MarloToastsService);
  private readonly settings = inject(MarloAppService).appSettings;

  abstract readonly family: DocumentFamily;
  /** Whether this user sees such documents, in this company and with its back office. */
  abstract readonly isAvailable: Signal<boolean>;
  /** Whether the user may clear such documents out of Sent Items. */
  mayBeCleared(): boolean {
    return this.isAvailable();
  }

  /** The current company's documents that wait, or those that have been sent. */
  abstract list(sent: boolean): Promise<readonly OutboxItem<T>[]>;
  /** Opens the document in its own editor, which comes back to the outbox. */
  abstract open(document: T): Promise<void>;
  /** All of them, or none. */
  abstract deleteAll(documents: readonly T[]): Promise<void>;
  /** Moves the document by hand, as if it had been sent, or had not. */
  abstract move(document: T, sent: boolean): Promise<void>;

  /**
   * Checks documents that are about to be sent and asks what has to be asked. Gives them as they are to go, or nothing
   * when they must stay; the user has been told why.
   */
  prepare(documents: readonly T[], _isAlone: boolean): Promise<readonly T[] | undefined> {
    return Promise.resolve(documents);
  }

  abstract readonly endpoint: Endpoint;
  /** The body of the request, or why there can be none. */
  abstract createRequest(documents: readonly T[], company: Company): Promise<object | CannotSend>;
  /** The back office has taken them. All are tried; rejects when one could not be marked. */
  abstract markSent(documents: readonly T[]): Promise<void>;
  /** What has to be done after sending, and nobody waits for. */
  followUp?(documents: readonly T[], company: Company): Promise<void>;
  /** What a refusal means that the back office leaves to the app; nothing when its own words will do. */
  explainRefusal?(reply: SendReply, company: Company): Promise<Html | undefined>;

  readonly unreadableReply: Html | string = html`<strong>An unknown error occurred</strong> <br /><br />
    Did not understand the Brimley Server's response`;

  /** Tells what has become of a document that was sent alone. */
  tellOutcome(_document: T, outcome: SendOutcome): void {
    const { name, sentAs = name } = this.family;
    if (outcome.isSent) this.toasts.success('All Done!', `${sentAs} sent successfully`);
    else if (!outcome.isTold) this.toasts.error("Something's Not Right", outcome.reason);
  }

  /** A date as the user wants to see it. */
  protected dateText(date: string): string {
    return formatDate(date, this.settings().dateDisplayFormat);
  }
}

/** Why documents cannot be sent after all. */
export class CannotSend {
  constructor(readonly reason: string) {}
}
