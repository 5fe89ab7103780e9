import { inject, Service, signal } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Company } from '../../../services/account/company';
import { deliveries } from '../../../services/outbox/document-families';
import { CannotSend, DocumentKind, type OutboxItem } from '../../../services/outbox/document-kind';
import type { Delivery } from '../delivery/delivery';
import { DeliveryStore } from '../delivery/delivery-store';
import { MarloDeliveryService } from '../delivery/marlo-delivery.service';
import { DeliveryRequest } from './delivery-request';

/** Deliveries in the outbox. */
@Service()
export class DeliveryKind extends DocumentKind<Delivery> {
  private readonly editor = inject(MarloDeliveryService);
  private readonly request = inject(DeliveryRequest);
  private readonly store = inject(DeliveryStore);

  readonly family = deliveries;
  readonly isAvailable = signal(true).asReadonly();
  readonly endpoint = Endpoint.sendDeliveryOutbox;

  async list(sent: boolean): Promise<OutboxItem<Delivery>[]> {
    return (await this.store.getAll({ sent })).map(delivery => this.itemOf(delivery));
  }

  private itemOf(delivery: Delivery): OutboxItem<Delivery> {
    const origin = delivery._hasBeenSent ? 'the Outbox' : 'Sent Items';
    const moved = { text: `Manually moved from ${origin}`, icon: 'information-circle-outline', color: 'warning' };
    return {
      document: delivery,
      facts: {
        columns: 2,
        values: [
          ['Delivery', delivery.deliveryNumber || '(no delivery number)'],
          ['Internal Ref.', delivery.internalRef || '(none)'],
          ['Supplier', delivery.supplierRef || '(none)'],
          ['Date', this.dateText(delivery.deliveryDate ?? '')],
        ],
      },
      remarks: delivery._wasMovedManually ? [moved] : [],
    };
  }

  open(delivery: Delivery): Promise<void> {
    return this.editor.openStored(delivery);
  }

  deleteAll(all: readonly Delivery[]): Promise<void> {
    return this.store.deleteAll(all.map(({ uuid }) => uuid));
  }

  move(delivery: Delivery, sent: boolean): Promise<void> {
    return this.store.move(delivery, sent);
  }

  createRequest(all: readonly Delivery[], company: Company): Promise<object | CannotSend> {
    const undated = all.find(({ deliveryDate }) => !deliveryDate); // older versions stored such
    return undated
      ? Promise.resolve(new CannotSend(`Delivery ${undated.deliveryNumber} has no Delivery Date`))
      : this.request.create(all, company);
  }

  markSent(all: readonly Delivery[]): Promise<void> {
    return this.store.markSent(all.map(({ uuid }) => uuid));
  }
}
