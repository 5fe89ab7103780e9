import type { Statement } from '../../../infrastructure/database/sql';
import { purchaseOrderDocumentDetailLineTable, purchaseOrderDocumentTable } from '../orders/purchase-order-document';
import type { deliveryLineTable, deliveryTable } from './delivery';

/**
 * Adds what documents deliver to what their orders have had delivered, or takes it off again. Goes before the statement
 * that marks them as sent, or as not, in its transaction: those that are marked so already don't count twice. A download
 * may have brought the back office's figures since they were sent: taking off therefore stops at 0.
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
