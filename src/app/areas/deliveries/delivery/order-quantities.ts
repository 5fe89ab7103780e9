import type { Statement } from '../../../infrastructure/database/sql';
import { Table, text } from '../../../infrastructure/database/table';
import { TableName } from '../../../infrastructure/enums/table-name';
import type { Download, DownloadedRows } from '../../../services/relay/downloaded-list';
import { purchaseOrderDocumentDetailLineTable, purchaseOrderDocumentTable } from '../orders/purchase-order-document';
import { type deliveryLineTable, deliveryTable, plantOffHireTable } from './delivery';

/**
 * The documents that the downloaded quantities of the orders include. Moving them by hand must not count them again.
 */
const countedDocumentTable = new Table(
  TableName.countedDocument,
  () => ({ uuid: '' }),
  column => ({ uuid: column('uuid', text) }),
);

/**
 * The documents that a download of the orders includes: those sent, also if the user has moved them back to the outbox,
 * and those that were `unconfirmed` when it started.
 */
export async function documentsCountedIn(
  { company, keysOf }: Download,
  unconfirmed: readonly string[],
): Promise<DownloadedRows> {
  const mayHaveArrived = deliveryTable.rowsWhere('uuid', unconfirmed);
  const haveArrived = {
    condition: `companyUuid = ? AND (hasBeenSent = 1 OR wasMovedManually = 1 OR ${mayHaveArrived.condition})`,
    values: [company.uuid, ...mayHaveArrived.values],
  };
  const keys = await Promise.all([deliveryTable, plantOffHireTable].map(table => keysOf(table, haveArrived)));
  return { table: countedDocumentTable, records: keys.flatMap(({ left }) => left.map(uuid => ({ uuid }))) };
}

/** Makes these documents count again. The back office has accepted them after the last download. */
export function countAgain(uuids: readonly string[]): Statement {
  return countedDocumentTable.deleteWhere('uuid', uuids);
}

/**
 * Adds the documents' quantities to those delivered in their orders, or subtracts them if `sent` is false. Must run
 * before `hasBeenSent` is updated, in the same transaction: documents already in that state are skipped.
 */
export function countInOrders(
  documents: typeof deliveryTable,
  lines: typeof deliveryLineTable,
  uuids: readonly string[],
  sent: boolean,
): Statement {
  const chosen = documents.rowsWhere('uuid', uuids);
  const isCounted = `uuid IN (SELECT uuid FROM ${countedDocumentTable.name})`;
  return {
    sql: `UPDATE ${purchaseOrderDocumentDetailLineTable.name} AS ordered
      SET quantityDeliveredPreviously =
        round(ifnull(ordered.quantityDeliveredPreviously, 0) ${sent ? '+' : '-'} moved.quantity, 8)
      FROM (
        SELECT orders.uuid AS purchaseOrderUuid, purchaseOrderLineId AS lineId, total(quantityDeliveredThis) AS quantity
        FROM (
          SELECT * FROM ${documents.name} WHERE ${chosen.condition} AND hasBeenSent = ? AND NOT ${isCounted}
        ) AS documents
        JOIN ${purchaseOrderDocumentTable.name} AS orders USING (companyUuid, poNumber)
        JOIN ${lines.name} AS lines ON lines.deliveryUuid = documents.uuid
        GROUP BY 1, 2
      ) AS moved
      WHERE ordered.purchaseOrderUuid = moved.purchaseOrderUuid AND ordered.lineId = moved.lineId`,
    values: [...chosen.values, Number(!sent)],
  };
}
