import type { Statement } from '../../../infrastructure/database/sql';
import { purchaseOrderDocumentDetailLineTable, purchaseOrderDocumentTable } from '../orders/purchase-order-document';
import type { deliveryLineTable, deliveryTable } from './delivery';

/**
 * Adds the documents' quantities to those delivered in their orders, or subtracts them if `sent` is false. Must run
 * before `hasBeenSent` is updated, in the same transaction: documents already in that state are skipped. Subtracting
 * stops at 0, since a download may have replaced the quantities in the meantime.
 */
export function countInOrders(
  documents: typeof deliveryTable,
  lines: typeof deliveryLineTable,
  uuids: readonly string[],
  sent: boolean,
): Statement {
  const chosen = documents.rowsWhere('uuid', uuids);
  const before = 'ifnull(ordered.quantityDeliveredPreviously, 0)';
  const after = sent
    ? `${before} + moved.quantity`
    : `max(${before} - moved.quantity, iif(${before} < 0, ${before} - moved.quantity, 0))`;
  return {
    sql: `UPDATE ${purchaseOrderDocumentDetailLineTable.name} AS ordered
      SET quantityDeliveredPreviously = round(${after}, 8)
      FROM (
        SELECT orders.uuid AS purchaseOrderUuid, purchaseOrderLineId AS lineId, total(quantityDeliveredThis) AS quantity
        FROM (SELECT * FROM ${documents.name} WHERE ${chosen.condition} AND hasBeenSent = ?) AS documents
        JOIN ${purchaseOrderDocumentTable.name} AS orders USING (companyUuid, poNumber)
        JOIN ${lines.name} AS lines ON lines.deliveryUuid = documents.uuid
        GROUP BY 1, 2
      ) AS moved
      WHERE ordered.purchaseOrderUuid = moved.purchaseOrderUuid AND ordered.lineId = moved.lineId`,
    values: [...chosen.values, Number(!sent)],
  };
}
