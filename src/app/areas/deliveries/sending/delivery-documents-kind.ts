import { inject } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Company } from '../../../services/account/company';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import { type CannotSend, DocumentKind, type OutboxItem } from '../../../services/outbox/document-kind';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import type { Delivery } from '../delivery/delivery';
import type { DeliveryDocuments } from '../delivery/delivery-documents';
import { createDeliverySubmission, createSubmissionPhotos } from './delivery-submission';

/** Deliveries or plant off-hires in the outbox. Both are sent to the same endpoint. */
export abstract class DeliveryDocumentsKind extends DocumentKind<Delivery> {
  private readonly attachments = inject(MarloAttachmentService);
  private readonly downloads = inject(MarloDownloadService);
  protected abstract override readonly store: DeliveryDocuments;

  readonly endpoint = Endpoint.sendDeliveryOutbox;

  protected abstract itemOf(document: Delivery): OutboxItem<Delivery>;

  async list(sent: boolean): Promise<OutboxItem<Delivery>[]> {
    return (await this.store.getAll({ sent })).map(document => this.itemOf(document));
  }

  async createRequest(documents: readonly Delivery[], company: Company): Promise<object | CannotSend> {
    const photoData = [];
    for (const [place, document] of documents.entries()) {
      photoData.push(...createSubmissionPhotos(await this.attachments.getForDocument(document.uuid), document, place));
    }
    return { companyId: company.id, deliveries: documents.map(createDeliverySubmission), photoData };
  }

  override markSent(documents: readonly Delivery[]): Promise<void> {
    this.downloads.invalidate([Endpoint.getPurchaseOrders, Endpoint.getOnHirePlant]);
    return super.markSent(documents);
  }
}
