import { inject, Service } from '@angular/core';
import { html } from '../../../infrastructure/utils/html';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { plantOffHires } from '../../../services/outbox/document-families';
import { movedByHand, type OutboxItem } from '../../../services/outbox/document-kind';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import type { Delivery } from '../../deliveries/delivery/delivery';
import { DeliveryDocumentsKind } from '../../deliveries/sending/delivery-documents-kind';
import { MarloPlantOffHireService } from '../off-hire/marlo-plant-off-hire.service';
import { takesPlantOff } from '../off-hire/plant-off-hire-rules';
import { PlantOffHireStore } from '../off-hire/plant-off-hire-store';

/** Plant off-hires in the outbox. */
@Service()
export class PlantOffHireKind extends DeliveryDocumentsKind {
  private readonly alerts = inject(MarloAlertService);
  private readonly identities = inject(MarloIdentityService);
  private readonly offHires = inject(MarloPlantOffHireService);
  protected readonly store = inject(PlantOffHireStore);

  readonly family = plantOffHires;

  override mayBeCleared(): boolean {
    return this.identities.mayUse('plantHire');
  }

  /** An off-hire can be left without a quantity when its plant is no longer on hire. The others are sent. */
  override async prepare(offHires: readonly Delivery[]): Promise<readonly Delivery[]> {
    const empty = offHires.filter(offHire => !takesPlantOff(offHire));
    if (empty.length) {
      const numbers = empty.map(({ deliveryNumber }) => deliveryNumber).join(', ');
      await this.alerts.tell(
        'Nothing to Off-Hire',
        html`The Plant Off-Hire of Delivery ${numbers} will not be sent, because it has no quantity.<br /><br />Please
          enter one, or delete it from the Outbox.`,
      );
    }
    const updated = await this.offHires.updateAll(offHires.filter(takesPlantOff));
    // Stores the version of their plant, too. Once they have been sent, only plant up to that version is locked.
    return Promise.all(updated.map(offHire => this.store.saveOne(offHire)));
  }

  async open(offHire: Delivery): Promise<void> {
    await this.offHires.openOffHire(await this.store.reread(offHire));
  }

  protected itemOf(offHire: Delivery): OutboxItem<Delivery> {
    return {
      document: offHire,
      facts: [
        ['Del No', offHire.deliveryNumber || '(no delivery number)'],
        ['P/O No', offHire.poNumber || '(none)'],
        ['Del Date', this.dateText(offHire.deliveryDate ?? '')],
        ['Internal Ref', offHire.internalRef || '(none)'],
        ['Supplier', offHire.supplierRef || '(none)', 'wide'],
      ],
      remarks: offHire._wasMovedManually ? [movedByHand] : [],
    };
  }
}
