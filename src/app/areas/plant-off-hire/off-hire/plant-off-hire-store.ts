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

/** SQL for the user's entries in an off-hire, as JSON to compare. Excludes the note, which nothing else changes. */
const entered = `(
  SELECT json_group_array(json_array(id, itemHireEndDate, itemHireEndQuantity, itemHireEndReference))
  FROM ${plantOffHireLineTable.name} WHERE deliveryUuid = ${plantOffHireTable.name}.uuid)`;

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

  protected override marking(uuids: readonly string[], marks: Partial<StoredDocument>): Statement[] {
    const lock = () => lockPlantOf(this.table.rowsWhere('uuid', uuids), '_wasMovedManually' in marks);
    return [...super.marking(uuids, marks), ...(marks._hasBeenSent ? [lock()] : [])];
  }

  /** Replaces unsent off-hires with renewed ones. Skips any that have been sent or edited in the meantime. */
  async renewUnsent(renew: (offHires: readonly Delivery[]) => readonly Delivery[] | Promise<readonly Delivery[]>) {
    const { name } = this.table;
    const states = await this.database.executeSQL(`SELECT uuid, ${entered} AS entered FROM ${name}`);
    const renewed = await renew(await this.getAll({ sent: false }));
    if (!renewed.length) return;
    const uuids = new Set<unknown>(renewed.map(({ uuid }) => uuid));
    const read = states.filter(({ uuid }) => uuids.has(uuid)).map(({ uuid, entered }) => [uuid, entered]);
    const { details } = this.children;
    const lines = details.insertAsText(renewed.flatMap(offHire => offHire.details));
    await this.database.executeTogether([
      {
        sql: `CREATE TEMP TABLE Untouched AS SELECT uuid FROM ${name}
          JOIN json_each(?) AS read ON read.key = uuid AND read.value = ${entered} WHERE hasBeenSent = 0`,
        values: [JSON.stringify(Object.fromEntries(read))],
      },
      ...renewed.flatMap(offHire =>
        this.table.updateWhere({ condition: 'uuid = ? AND uuid IN Untouched', values: [offHire.uuid] }, offHire),
      ),
      { sql: `DELETE FROM ${details.name} WHERE deliveryUuid IN Untouched` },
      { ...lines, sql: `${lines.sql} WHERE value ->> ${details.columns.indexOf('deliveryUuid')} IN Untouched` },
      { sql: 'DROP TABLE Untouched' },
    ]);
  }
}

/**
 * Locks the plant on hire of these off-hires, unless its new figures have been downloaded while they were being sent.
 * The lock stays when the off-hires are deleted.
 */
function lockPlantOf({ condition, values }: Rows, isByHand: boolean): Statement {
  return {
    sql: `UPDATE ${deliveryTable.name} AS plant SET isLocked = 1, wasMovedManually = ?
      FROM (SELECT * FROM ${plantOffHireTable.name} WHERE ${condition}) AS offHire
      WHERE plant.isOffHirePlant = 1 AND plant.companyUuid = offHire.companyUuid AND plant.id = offHire.id
        AND plant.purchaseDeliveryRowVersion <= offHire.purchaseDeliveryRowVersion`,
    values: [Number(isByHand), ...values],
  };
}

function emptyNoteOf({ uuid }: Delivery): DeliveryNote {
  return withChanges(new DeliveryNote(), { deliveryUuid: uuid, note: '' });
}
