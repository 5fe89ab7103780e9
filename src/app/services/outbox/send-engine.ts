import { inject, Service } from '@angular/core';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { html, type Html } from '../../infrastructure/utils/html';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { ReportedError } from '../../infrastructure/utils/errors';
import type { Company } from '../account/company';
import { MarloCompanyService } from '../account/marlo-company.service';
import type { StoredDocument } from '../document/document-store';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloRelayService } from '../relay/marlo-relay.service';
import { decipherErrorMessage, LostReply, Refusal } from '../relay/relay-failure';
import type { DocumentFamily } from './document-families';
import {
  CannotSend,
  type DocumentKind,
  type EmailStatus,
  mayHaveArrivedAdvice,
  moveToSentAdvice,
  type SendOutcome,
  type SendReply,
} from './document-kind';
import { UnconfirmedDocuments } from './unconfirmed-documents';

/** Documents of one kind that go in one request. */
export interface Batch {
  readonly kind: DocumentKind;
  readonly documents: readonly StoredDocument[];
}

export interface SendResult {
  readonly family: DocumentFamily;
  readonly outcome: SendOutcome;
}

@Service()
export class SendEngine {
  private readonly companies = inject(MarloCompanyService);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);
  private readonly unconfirmed = inject(UnconfirmedDocuments);

  /** Runs a task with documents of the outbox. Skips it if another one is still running, on whatever page. */
  readonly exclusively = skipWhileBusy();

  /** Sends the batches in turn, and continues if one fails. Never rejects. `onProgress` gets the results so far. */
  async send(
    batches: readonly Batch[],
    company: Company,
    onProgress?: (results: readonly SendResult[]) => void,
  ): Promise<SendResult[]> {
    const results: SendResult[] = [];
    for (const batch of batches) {
      results.push({ family: batch.kind.family, outcome: await this.sendBatch(batch, company) });
      onProgress?.(results);
    }
    return results;
  }

  private async sendBatch(batch: Batch, company: Company): Promise<SendOutcome> {
    if (!batch.documents.length) return { isSent: true, emailStates: [] };
    try {
      return await this.submit(batch, company);
    } catch (error) {
      console.error(`OUTBOX - ${batch.kind.family.plural} could not be sent:`, error);
      return refused((error as Error).message);
    }
  }

  private async submit({ kind, documents }: Batch, company: Company): Promise<SendOutcome> {
    const request = await kind.createRequest(documents, company);
    if (request instanceof CannotSend) return advised(request.reason);
    this.companies.assertCurrent(company); // the request contains data of the current company
    return this.unconfirmed.during(
      documents.map(({ uuid }) => uuid),
      () => this.deliver(kind, documents, request, company),
    );
  }

  private async deliver(
    kind: DocumentKind,
    documents: readonly StoredDocument[],
    request: object,
    company: Company,
  ): Promise<SendOutcome> {
    const reply = await this.relay.call<SendReply>(kind.endpoint, request).catch((error: unknown) => {
      if (error instanceof ReportedError) return error;
      throw error;
    });
    if (reply instanceof ReportedError) {
      const { cause } = reply;
      if (cause instanceof LostReply) return unconfirmed(reply.reason);
      // The reason of a refusal is the back office's raw text.
      const reason = cause instanceof Refusal ? cause.details! : reply.reason;
      return { isSent: false, reason, isTold: true };
    }
    const { statusCode, statusMessage, emailStates } = reply;
    if (statusCode == null && !statusMessage) return unconfirmed(kind.unreadableReply);
    if (statusCode !== RelayResponseStatusCode.success) {
      const explained = await kind.explainRefusal?.(reply, company);
      return refused(explained ?? decipherErrorMessage(statusMessage));
    }

    // Do this first: whatever fails later, the documents must not be sent again.
    const isMarked = await kind.markSent(documents).then(
      () => true,
      (error: unknown) => {
        this.toasts.reportError(error);
        return false;
      },
    );
    void kind.followUp?.(documents, company);
    if (!isMarked) return { ...advised(moveToSentAdvice), mayHaveArrived: true };
    return { isSent: true, emailStates: emailStatesIn(emailStates) };
  }
}

/** Entries that can't be read count as e-mails that failed. */
function emailStatesIn(states: unknown): EmailStatus[] {
  return [states ?? []].flat().map(state => (state ?? {}) as EmailStatus);
}

function refused(reason: Html | string): SendOutcome {
  return { isSent: false, reason };
}

function advised(reason: Html | string): SendOutcome & { isSent: false } {
  return { isSent: false, reason, isAdvice: true };
}

function unconfirmed(reason: Html | string): SendOutcome {
  return { ...advised(html`${reason}<br /><br />${mayHaveArrivedAdvice}`), mayHaveArrived: true };
}

/** Whether the documents were accepted and all requested e-mails were sent. */
export function wentWell({ outcome }: SendResult): boolean {
  return outcome.isSent && outcome.emailStates.every(hasBeenEmailed);
}

export function hasBeenEmailed({ success }: EmailStatus): boolean {
  return success === true;
}
