import { inject, Service } from '@angular/core';
import { deliveries } from '../../../services/outbox/document-families';
import type { Company } from '../../../services/account/company';
import { CannotSend, type OutboxItem } from '../../../services/outbox/document-kind';
import type { Delivery } from '../delivery/delivery';
import { DeliveryStore } from '../delivery/delivery-store';
import { MarloDeliveryService } from '../delivery/marlo-delivery.service';
import { DeliveryDocumentsKind } from './delivery-documents-kind';

/** Deliveries in the outbox. */
@Service()
export class DeliveryKind extends DeliveryDocumentsKind {
  private readonly editor = inject(MarloDeliveryService);
  protected readonly store = inject(DeliveryStore);

  readonly family = deliveries;

  async open(delivery: Delivery): Promise<void> {
    await this.editor.openStored(await this.store.reread(delivery));
  }

  override prepare(deliveries: readonly Delivery[]): Promise<readonly Delivery[]> {
    return Promise.all(deliveries.map(delivery => this.editor.renew(delivery)));
  }

  /** Older versions of the app could save a delivery without a date. */
  override async createRequest(deliveries: readonly Delivery[], company: Company): Promise<object | CannotSend> {
    const undated = deliveries.find(({ deliveryDate }) => !deliveryDate);
    return undated
      ? new CannotSend(`Delivery ${undated.deliveryNumber} has no Delivery Date`)
      : super.createRequest(deliveries, company);
  }

  protected itemOf(delivery: Delivery): OutboxItem<Delivery> {
    const origin = delivery._hasBeenSent ? 'the Outbox' : 'Sent Items';
    const moved = { text: `Manually moved from ${origin}`, icon: 'information-circle-outline', color: 'warning' };
    return {
      document: delivery,
      facts: [
        ['Delivery', delivery.deliveryNumber || '(no delivery number)'],
        ['Internal Ref.', delivery.internalRef || '(none)', 'wide'],
        ['Supplier', delivery.supplierRef || '(none)'],
        ['Date', this.dateText(delivery.deliveryDate ?? ''), 'wide'],
      ],
      remarks: delivery._wasMovedManually ? [moved] : [],
    };
  }
}
