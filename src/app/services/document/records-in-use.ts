import { TableName } from '../../infrastructure/enums/table-name';

/*
 * SQL conditions for records that unsent documents refer to. They must not be deleted: downloaded again later, they would
 * get other keys.
 */

/** The values of a column. Leaves out nulls, with which `NOT IN` would match no row at all. */
export const valuesIn = (column: string, table: TableName, condition: string) =>
  `SELECT ${column} FROM ${table} WHERE ${column} IS NOT NULL AND ${condition}`;
export const valuesInUnsent = (column: string, table: TableName) => valuesIn(column, table, 'hasBeenSent = 0');
const valuesInLines = (column: string, lines: TableName, parent: string, table: TableName) =>
  valuesIn(column, lines, `${parent} IN (${valuesInUnsent('uuid', table)})`);
const keyIn = (queries: readonly string[]) => `uuid IN (${queries.join(' UNION ')})`;

export const employeeIsInUse = keyIn([
  valuesInUnsent('employeeId', TableName.timeSheet),
  valuesInLines('employeeId', TableName.timeSheetLine, 'timeSheetUuid', TableName.timeSheet),
]);

export const contractIsInUse = keyIn([
  valuesInUnsent('contractId', TableName.purchaseOrderNew),
  valuesInLines('contractId', TableName.purchaseOrderLineNew, 'purchaseOrderUuid', TableName.purchaseOrderNew),
  valuesInLines('contractId', TableName.timeSheetLine, 'timeSheetUuid', TableName.timeSheet),
]);

/** Orders hold the back-office id of their supplier. */
export const supplierIsInUse = `id IN (${valuesInUnsent('supplierId', TableName.purchaseOrderNew)})`;
