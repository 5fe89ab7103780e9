import { Service } from '@angular/core';
import type { SqlValue, Statement } from '../../../infrastructure/database/sql';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { DocumentQuery, StoredDocument } from '../../../services/document/document-store';
import {
  type Delivery,
  DeliveryNote,
  plantOffHireLineTable,
  plantOffHireNoteTable,
  plantOffHireTable,
} from '../../deliveries/delivery/delivery';
import { DeliveryDocuments } from '../../deliveries/delivery/delivery-documents';
import { lockPlantOf } from '../on-hire/plant-lock';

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

  /**
   * Updates the plant in unsent off-hires, and returns them as they were. Their notes stay, and so does the version of
   * the plant that the user last saw or sent: if an off-hire has arrived although its reply was lost, the plant on hire
   * has a higher version, and `lockPlantOf` skips it.
   */
  updateUnsent(update: (offHire: Delivery) => Delivery): Promise<Delivery[]> {
    return this.enqueue(async () => {
      const offHires = await this.getAll({ sent: false });
      const statements = offHires.flatMap(offHire => {
        const { purchaseDeliveryRowVersion, uuid } = offHire;
        const updated = update(offHire);
        return [
          ...this.table.update('uuid', uuid, { ...updated, purchaseDeliveryRowVersion }),
          ...this.children.details.replaceChildren(uuid, updated.details),
        ];
      });
      await this.database.executeTogether(statements);
      return offHires;
    });
  }
}

function emptyNoteOf({ uuid }: Delivery): DeliveryNote {
  return withChanges(new DeliveryNote(), { deliveryUuid: uuid, note: '' });
}
