import { TableName } from '../../infrastructure/enums/table-name';

/**
 * SQL conditions for records that these documents refer to. Such records must not be deleted: if they were downloaded
 * again, they would get new keys. Negate a condition with `IS NOT TRUE`, because it can be null instead of false.
 */
function recordsUsedBy(documents: string) {
  const valuesIn = (columns: string, table: TableName) => `SELECT ${columns} FROM ${table} WHERE ${documents}`;
  const valuesInLines = (column: string, lines: TableName, parent: string, table: TableName) =>
    `SELECT ${column} FROM ${lines} WHERE ${parent} IN (${valuesIn('uuid', table)})`;
  const valuesInOrderLines = (column: string) =>
    valuesInLines(column, TableName.purchaseOrderLineNew, 'purchaseOrderUuid', TableName.purchaseOrderNew);
  const valuesInSheetLines = (column: string) =>
    valuesInLines(column, TableName.timeSheetLine, 'timeSheetUuid', TableName.timeSheet);
  const keyIn = (...queries: readonly string[]) => `uuid IN (${queries.join(' UNION ')})`;
  return {
    employees: keyIn(valuesIn('employeeId', TableName.timeSheet), valuesInSheetLines('employeeId')),
    contracts: keyIn(
      valuesIn('contractId', TableName.purchaseOrderNew),
      valuesInOrderLines('contractId'),
      valuesInSheetLines('contractId'),
    ),
    /** Orders hold the back-office id of their supplier, which is only unique within a company. */
    suppliers: `(companyUuid, id) IN (${valuesIn('companyUuid, supplierId', TableName.purchaseOrderNew)})`,
    /** Without the rate of its VAT code, an order line that is edited offline would lose its VAT. */
    vatRates: `vatCode IN (${valuesInOrderLines('vatCode')})`,
  };
}

/** What a download must keep even if the back office no longer lists it. */
export const usedByUnsent = recordsUsedBy('hasBeenSent = 0');

/** Includes the documents in Sent Items: they show these records, and the user can move them back to the outbox. */
export const usedByAny = recordsUsedBy('TRUE');
