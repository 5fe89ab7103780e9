import { Service } from '@angular/core';
import type { SqlValue, Statement } from '../../../infrastructure/database/sql';
import type { Given, Table } from '../../../infrastructure/database/table';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { DocumentQuery } from '../../../services/document/document-store';
import {
  type Delivery,
  DeliveryNote,
  plantOffHireLineTable,
  plantOffHireNoteTable,
  plantOffHireTable,
} from '../../deliveries/delivery/delivery';
import { DeliveryDocuments } from '../../deliveries/delivery/delivery-documents';

/** SQL for the user's entries in an off-hire, as JSON to compare. Excludes the note, which nothing else changes. */
const entered = `(
  SELECT json_group_array(json_array(id, itemHireEndDate, itemHireEndQuantity, itemHireEndReference))
  FROM ${plantOffHireLineTable.name} WHERE deliveryUuid = ${plantOffHireTable.name}.uuid)`;

const olderThanAny = -1;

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

  /**
   * Unlocks the plant of sent off-hires. Those moved to Sent Items by hand need this: their row version doesn't tell
   * whether the back office has already counted them.
   */
  unlockPlantOf(sent: readonly Delivery[]): Promise<void> {
    const rows = this.table.rowsWhere(
      'uuid',
      sent.map(({ uuid }) => uuid),
    );
    return this.database.executeTogether(this.table.updateWhere(rows, { purchaseDeliveryRowVersion: olderThanAny }));
  }

  /** Replaces unsent off-hires with renewed ones. Skips any that have been sent or edited in the meantime. */
  async renewUnsent(renew: (offHires: readonly Delivery[]) => readonly Delivery[] | Promise<readonly Delivery[]>) {
    const { name } = this.table;
    const states = await this.database.executeSQL(`SELECT uuid, ${entered} AS entered FROM ${name}`);
    const renewed = await renew(await this.getAll({ sent: false }));
    if (!renewed.length) return;
    const uuids = new Set<unknown>(renewed.map(({ uuid }) => uuid));
    const read = states.filter(({ uuid }) => uuids.has(uuid)).map(({ uuid, entered }) => [uuid, entered]);
    await this.database.executeTogether([
      {
        sql: `CREATE TEMP TABLE Untouched AS SELECT uuid FROM ${name}
          JOIN json_each(?) AS read ON read.key = uuid AND read.value = ${entered} WHERE hasBeenSent = 0`,
        values: [JSON.stringify(Object.fromEntries(read))],
      },
      ...replaceUntouched(this.table, 'uuid', renewed),
      ...replaceUntouched(
        this.children.details,
        'deliveryUuid',
        renewed.flatMap(({ details }) => details),
      ),
      { sql: 'DROP TABLE Untouched' },
    ]);
  }
}

/** Replaces the rows whose `column` refers to a document in the temporary table `Untouched`. */
function replaceUntouched<T extends object, C extends string>(
  table: Table<T, C>,
  column: C,
  records: readonly Given<T>[],
): Statement[] {
  const { sql, values } = table.insertAsText(records);
  return [
    { sql: `DELETE FROM ${table.name} WHERE ${column} IN Untouched` },
    { sql: `${sql} WHERE value ->> ${table.columns.indexOf(column)} IN Untouched`, values },
  ];
}

function emptyNoteOf({ uuid }: Delivery): DeliveryNote {
  return withChanges(new DeliveryNote(), { deliveryUuid: uuid, note: '' });
}
