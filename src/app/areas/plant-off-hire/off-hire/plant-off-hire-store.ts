import { Service } from '@angular/core';
import type { Rows, SqlValue, Statement } from '../../../infrastructure/database/sql';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { DocumentQuery, StoredDocument } from '../../../services/document/document-store';
import {
  type Delivery,
  DeliveryNote,
  deliveryTable,
  plantOffHireLineTable,
  plantOffHireNoteTable,
  plantOffHireTable,
} from '../../deliveries/delivery/delivery';
import { DeliveryDocuments } from '../../deliveries/delivery/delivery-documents';

/** The current company's off-hires on the device. */
@Service()
export class PlantOffHireStore extends DeliveryDocuments {
  protected readonly table = plantOffHireTable;
  protected readonly children = { details: plantOffHireLineTable, deliveryNote: plantOffHireNoteTable };

  protected override async read(
    reading: DocumentQuery,
    condition?: string,
    ...values: SqlValue[]
  ): Promise<Delivery[]> {
    const offHires = await super.read(reading, condition, ...values);
    return offHires.map(offHire =>
      withChanges(offHire, { _isOffHirePlant: true, deliveryNote: offHire.deliveryNote ?? emptyNoteOf(offHire) }),
    );
  }

  protected override marking(uuids: readonly string[], marks: Partial<StoredDocument>, isByHand: boolean): Statement[] {
    return [...super.marking(uuids, marks, isByHand), lockPlantOf(this.table.rowsWhere('uuid', uuids), isByHand)];
  }

  /** Updates unsent off-hires in place. Their notes stay. */
  renewUnsent(renew: (offHire: Delivery) => Delivery): Promise<void> {
    return this.enqueue(async () => {
      const renewed = (await this.getAll({ sent: false })).map(renew);
      const statements = renewed.flatMap(offHire => [
        ...this.table.update('uuid', offHire.uuid, offHire),
        ...this.children.details.replaceChildren(offHire.uuid, offHire.details),
      ]);
      await this.database.executeTogether(statements);
    });
  }
}

/**
 * Locks the plant on hire of off-hires that are in Sent Items now, or unlocks it if they have returned to the outbox.
 * Skips plant whose new figures have been downloaded in the meantime. The lock stays when the off-hires are deleted.
 */
function lockPlantOf({ condition, values }: Rows, isByHand: boolean): Statement {
  return {
    sql: `UPDATE ${deliveryTable.name} AS plant SET isLocked = offHire.hasBeenSent, wasMovedManually = ?
      FROM (SELECT * FROM ${plantOffHireTable.name} WHERE ${condition}) AS offHire
      WHERE plant.isOffHirePlant = 1 AND plant.companyUuid = offHire.companyUuid AND plant.id = offHire.id
        AND plant.purchaseDeliveryRowVersion <= offHire.purchaseDeliveryRowVersion`,
    values: [Number(isByHand), ...values],
  };
}

function emptyNoteOf({ uuid }: Delivery): DeliveryNote {
  return withChanges(new DeliveryNote(), { deliveryUuid: uuid, note: '' });
}
