import { inject, Service } from '@angular/core';
import { DocumentType, TabsMode } from '../../../infrastructure/enums/documents';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import type { DocumentChanges } from '../../../services/document/open-document';
import { type DocumentDescription, TabbedDocumentEditor } from '../../../services/document/tabbed-document-editor';
import { MarloDeliveryOrderService } from '../orders/marlo-delivery-order.service';
import type { PurchaseOrderDocument } from '../orders/purchase-order-document';
import { type Delivery, type DeliveryLine, DeliveryNote } from './delivery';
import { deliveryFor, findObstacle, linesFor, withHireUpToToday } from './delivery-rules';
import { DeliveryStore } from './delivery-store';

/** Edits the open delivery. An order has at most one delivery that has not been sent. */
@Service()
export class MarloDeliveryService extends TabbedDocumentEditor<Delivery> {
  private readonly orders = inject(MarloDeliveryOrderService);
  protected readonly store = inject(DeliveryStore);

  /** Opens the delivery that the order has in the outbox, or a new one. */
  async openFor(order: PurchaseOrderDocument): Promise<void> {
    const delivery = (await this.store.getUnsentForOrder(order.poNumber)) ?? deliveryFor(order);
    await this.openTabs(await this.withLinesOfOrder(delivery));
  }

  /** Opens a delivery from the outbox. Its order may no longer be on the device. */
  async openStored(delivery: Delivery): Promise<void> {
    const renewed = await this.withLinesOfOrder(delivery);
    if (renewed.details.length) return this.openTabs(renewed);
    const reason = 'It has no lines, and its Purchase Order is no longer on this device.';
    this.toasts.error("Can't Open Delivery", reason);
  }

  private async openTabs(delivery: Delivery): Promise<void> {
    await this.setCurrent(delivery);
    await this.tabs.open(TabsMode.deliveries, this.document);
  }

  /** Hire is charged up to today, and a delivery can wait for days before it is sent. */
  protected override withDerivedValues(delivery: Delivery): Delivery {
    return withHireUpToToday(delivery);
  }

  /** Updates a stored delivery before it is sent, as it may have waited for days. */
  async renew(delivery: Delivery): Promise<Delivery> {
    return this.store.saveOne(withHireUpToToday(await this.withLinesOfOrder(delivery)));
  }

  /** Adds the lines of the order, or updates them unless the delivery has been sent. */
  private async withLinesOfOrder(delivery: Delivery): Promise<Delivery> {
    if (delivery._hasBeenSent && delivery.details.length) return delivery;
    const ordered = await this.orders.getLinesByNumber(delivery.poNumber);
    return ordered.length ? withChanges(delivery, { details: linesFor(delivery, ordered) }) : delivery;
  }

  editLine({ uuid }: DeliveryLine, change: (line: DeliveryLine) => DeliveryLine): void {
    this.edit(delivery => {
      const place = delivery.details.findIndex(line => line.uuid === uuid);
      delivery.details[place] = change(this.current()!.details[place]!);
    });
  }

  editLines(change: (line: DeliveryLine) => DeliveryLine): void {
    this.edit(delivery => void (delivery.details = this.current()!.details.map(change)));
  }

  explainLock(): Promise<void> {
    return this.alerts.tell(
      'Already Sent',
      html`This Delivery has already been sent to Brimley and therefore cannot be edited further. <br />
        <br />If there are outstanding items, you can create a new Delivery from the
        <strong>Record Delivery</strong> tab.`,
    );
  }

  protected describe({ deliveryNote }: Delivery): DocumentDescription {
    return {
      kind: 'Delivery',
      title: undefined,
      note: {
        label: 'Notes',
        text: deliveryNote?.note ?? '',
        limit: 1200,
        isQuery: deliveryNote?.queryFlag ?? false,
      },
      photosType: DocumentType.delivery,
      canSave: true,
    };
  }

  protected writeNote(delivery: Delivery, { note, isQuery }: DocumentChanges): void {
    delivery.deliveryNote ??= withChanges(new DeliveryNote(), { deliveryUuid: delivery.uuid });
    delivery.deliveryNote.note = note ?? delivery.deliveryNote.note;
    delivery.deliveryNote.queryFlag = isQuery ?? delivery.deliveryNote.queryFlag;
  }

  protected mayBeSaved(delivery: Delivery): Promise<boolean> {
    const obstacle = findObstacle(delivery);
    if (obstacle) this.toasts.error("Something's Not Right", obstacle);
    return Promise.resolve(!obstacle);
  }

  protected tellSaved(): void {
    this.toasts.success('All Done!', 'Changes saved successfully');
  }
}
