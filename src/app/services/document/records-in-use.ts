import { TableName } from '../../infrastructure/enums/table-name';

/*
 * SQL conditions for records that unsent documents refer to. They must not be deleted: downloaded again later, they would
 * get other keys. Negate these conditions with `IS NOT TRUE`: they can be null instead of false.
 */

const valuesInUnsent = (column: string, table: TableName) => `SELECT ${column} FROM ${table} WHERE hasBeenSent = 0`;
const valuesInLines = (column: string, lines: TableName, parent: string, table: TableName) =>
  `SELECT ${column} FROM ${lines} WHERE ${parent} IN (${valuesInUnsent('uuid', table)})`;
const keyIn = (...queries: readonly string[]) => `uuid IN (${queries.join(' UNION ')})`;

export const employeeIsInUse = keyIn(
  valuesInUnsent('employeeId', TableName.timeSheet),
  valuesInLines('employeeId', TableName.timeSheetLine, 'timeSheetUuid', TableName.timeSheet),
);

export const contractIsInUse = keyIn(
  valuesInUnsent('contractId', TableName.purchaseOrderNew),
  valuesInLines('contractId', TableName.purchaseOrderLineNew, 'purchaseOrderUuid', TableName.purchaseOrderNew),
  valuesInLines('contractId', TableName.timeSheetLine, 'timeSheetUuid', TableName.timeSheet),
);

/** For purchase orders that deliveries can be recorded for. */
export const orderIsInUse = keyIn(
  `${valuesInUnsent('purchaseOrderUuid', TableName.delivery)} AND isOffHirePlant = 0`,
  valuesInUnsent('purchaseOrderUuid', TableName.plantOnHireOutbox),
);

/** Orders hold the back-office id of their supplier. */
export const supplierIsInUse = `id IN (${valuesInUnsent('supplierId', TableName.purchaseOrderNew)})`;
