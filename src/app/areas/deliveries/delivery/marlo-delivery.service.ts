import { inject, Service } from '@angular/core';
import { DocumentType, TabsMode } from '../../../infrastructure/enums/documents';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { DocumentEditor, type DocumentDescription } from '../../../services/document/document-editor';
import type { DocumentChanges } from '../../../services/document/open-document';
import { MarloDeliveryOrderService } from '../orders/marlo-delivery-order.service';
import type { PurchaseOrderDocument } from '../orders/purchase-order-document';
import { type Delivery, type DeliveryLine, DeliveryNote } from './delivery';
import { deliveryFor, findObstacle, linesFor, withHireUpToToday } from './delivery-rules';
import { DeliveryStore } from './delivery-store';

/** Edits the open delivery. An order has at most one delivery that has not been sent. */
@Service()
export class MarloDeliveryService extends DocumentEditor<Delivery> {
  private readonly companies = inject(MarloCompanyService).companies;
  private readonly orders = inject(MarloDeliveryOrderService);
  protected readonly store = inject(DeliveryStore);

  /** Opens the delivery that the order has in the outbox, or a new one. */
  openFor(order: PurchaseOrderDocument): Promise<void> {
    return this.resumeOrOpen(
      ({ companyUuid, poNumber }) => companyUuid === order.companyUuid && poNumber === order.poNumber,
      async () => this.withLinesOfOrder((await this.store.getUnsentForOrder(order.poNumber)) ?? deliveryFor(order)),
    );
  }

  /** Opens a delivery from the outbox. Its order may no longer be on the device. */
  openStored(delivery: Delivery): Promise<void> {
    return this.resumeOrOpen(
      ({ uuid }) => uuid === delivery.uuid,
      async () => {
        const renewed = await this.withLinesOfOrder(delivery);
        if (renewed.details.length) return renewed;
        const reason = 'It has no lines, and its Purchase Order is no longer on this device.';
        this.toasts.error("Can't Open Delivery", reason);
        return undefined;
      },
    );
  }

  /** Returns to the last open delivery if it has unsaved changes and is the wanted one. Asks before replacing it. */
  private async resumeOrOpen(
    isWanted: (unsaved: Delivery) => boolean,
    find: () => Promise<Delivery | undefined>,
  ): Promise<void> {
    const unsaved = (await this.hasUnsavedChanges()) ? this.current()! : undefined;
    if (unsaved && isWanted(unsaved)) {
      const { details } = await this.withLinesOfOrder(unsaved);
      this.edit(delivery => void (delivery.details = details));
    } else {
      const delivery = await find();
      if (!delivery || (unsaved && !(await this.mayReplace(unsaved)))) return;
      await this.setCurrent(delivery);
    }
    await this.tabs.open(TabsMode.deliveries, this.document);
  }

  private mayReplace({ deliveryNumber, poNumber }: Delivery): Promise<boolean> {
    const name = deliveryNumber ? `Delivery ${deliveryNumber}` : 'The Delivery';
    const question = html`${name} for Order ${poNumber} has changes that you have not saved. Do you want to discard them?`;
    return this.alerts.ask('Unsaved Changes', question, 'Discard', 'danger');
  }

  /** Hire is charged up to today, and a delivery can wait for days before it is sent. */
  protected override withDerivedValues(delivery: Delivery): Delivery {
    return withHireUpToToday(delivery);
  }

  /** Updates a stored delivery before it is sent, as it may have waited for days. */
  async renew(delivery: Delivery): Promise<Delivery> {
    return this.store.saveOne(withHireUpToToday(await this.withLinesOfOrder(delivery)));
  }

  /** Whether the delivery has unsaved changes, even if its tabs are closed. */
  isBeingEdited({ uuid }: Delivery): boolean {
    return this.current()?.uuid === uuid && this.current()!._isDirty;
  }

  /**
   * Whether the last open delivery has unsaved changes. Only the back button of its tabs discards them; other ways to
   * leave keep them. They no longer count once the delivery has been sent or deleted, or another user has signed in.
   */
  private async hasUnsavedChanges(): Promise<boolean> {
    const open = this.current();
    if (!open?._isDirty || !this.companies().some(({ uuid }) => uuid === open.companyUuid)) return false;
    const stored = await this.store.getOne(open.uuid, { skipChildCollections: true });
    return stored ? !stored._hasBeenSent : !open._isInOutbox;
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
      hasChanges: false, // leaving keeps unsaved changes, so there is nothing to ask
      dropChanges: () => this.dropChanges(),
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
