import { inject } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Company } from '../../../services/account/company';
import { type CannotSend, DocumentKind, type OutboxItem } from '../../../services/outbox/document-kind';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import type { Delivery } from '../delivery/delivery';
import type { DeliveryDocuments } from '../delivery/delivery-documents';
import { DeliveryRequest } from './delivery-request';

/** Deliveries or plant off-hires in the outbox. Both are sent to the same endpoint. */
export abstract class DeliveryDocumentsKind extends DocumentKind<Delivery> {
  private readonly downloads = inject(MarloDownloadService);
  private readonly request = inject(DeliveryRequest);
  protected abstract readonly store: DeliveryDocuments;

  readonly endpoint = Endpoint.sendDeliveryOutbox;

  protected abstract itemOf(document: Delivery): OutboxItem<Delivery>;

  async list(sent: boolean): Promise<OutboxItem<Delivery>[]> {
    return (await this.store.getAll({ sent })).map(document => this.itemOf(document));
  }

  deleteAll(documents: readonly Delivery[]): Promise<void> {
    return this.store.deleteAll(documents.map(({ uuid }) => uuid));
  }

  move(document: Delivery, sent: boolean): Promise<void> {
    return this.store.move(document, sent);
  }

  createRequest(documents: readonly Delivery[], company: Company): Promise<object | CannotSend> {
    return this.request.create(documents, company);
  }

  markSent(documents: readonly Delivery[]): Promise<void> {
    this.downloads.invalidate([Endpoint.getPurchaseOrders, Endpoint.getOnHirePlant]);
    return this.store.markSent(documents.map(({ uuid }) => uuid));
  }
}
