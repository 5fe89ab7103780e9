import { TableName } from '../../infrastructure/enums/table-name';

/*
 * SQL conditions for records that unsent documents refer to. Such records must not be deleted: if they were downloaded
 * again, they would get new keys. Negate a condition with `IS NOT TRUE`, because it can be null instead of false.
 */

const valuesInUnsent = (column: string, table: TableName) => `SELECT ${column} FROM ${table} WHERE hasBeenSent = 0`;
const valuesInLines = (column: string, lines: TableName, parent: string, table: TableName) =>
  `SELECT ${column} FROM ${lines} WHERE ${parent} IN (${valuesInUnsent('uuid', table)})`;
const valuesInOrderLines = (column: string) =>
  valuesInLines(column, TableName.purchaseOrderLineNew, 'purchaseOrderUuid', TableName.purchaseOrderNew);
const keyIn = (...queries: readonly string[]) => `uuid IN (${queries.join(' UNION ')})`;

export const employeeIsInUse = keyIn(
  valuesInUnsent('employeeId', TableName.timeSheet),
  valuesInLines('employeeId', TableName.timeSheetLine, 'timeSheetUuid', TableName.timeSheet),
);

export const contractIsInUse = keyIn(
  valuesInUnsent('contractId', TableName.purchaseOrderNew),
  valuesInOrderLines('contractId'),
  valuesInLines('contractId', TableName.timeSheetLine, 'timeSheetUuid', TableName.timeSheet),
);

/** Orders hold the back-office id of their supplier. */
export const supplierIsInUse = `id IN (${valuesInUnsent('supplierId', TableName.purchaseOrderNew)})`;

/** Without the rate of its VAT code, an order line that is edited offline would lose its VAT. */
export const vatRateIsInUse = `vatCode IN (${valuesInOrderLines('vatCode')})`;
