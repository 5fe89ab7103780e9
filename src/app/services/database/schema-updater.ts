import type { Row, Statement } from '../../infrastructure/database/sql';
import { SchemaVersion } from '../../infrastructure/enums/schema-version';
import { initialTables } from './schema-initial-tables';
import { createTables, type SchemaStep, type SchemaStepQuery } from './schema-step';
import { stepsFrom58 } from './schema-steps-from-58';
import { stepsTo57 } from './schema-steps-to-57';

/** Bring a new database to the initial schema. */
export const initialStatements: readonly Statement[] = [
  ...createTables(initialTables),
  { sql: `PRAGMA user_version = ${SchemaVersion.initial}` },
];

/** The way from the initial schema to today's, in the order in which devices take it. */
export const SchemaUpdater = {
  updates: [...stepsTo57, ...stepsFrom58] as readonly SchemaStep[],

  getOutstandingUpdates(currentVersion: number): SchemaStep[] {
    return this.updates.filter(step => step.resultingSchemaVersion > currentVersion);
  },

  /** Newest first. */
  getCompletedUpdates(currentVersion: number): SchemaStep[] {
    return this.updates.filter(step => step.resultingSchemaVersion <= currentVersion).toReversed();
  },
};

export const existingColumns = `
  SELECT tables.name AS "table", columns.name AS "column"
  FROM sqlite_master AS tables, pragma_table_info(tables.name) AS columns
  WHERE tables.type = 'table'`;

/**
 * What brings a database to the last of the steps, its version number included: to be run in one transaction.
 * Earlier builds wrote the number afterwards, so a device may have made a step's columns without knowing of it.
 */
export function upgradeStatements(steps: readonly SchemaStep[], existing: readonly Row[]): Statement[] {
  const has = (table: string, column?: string) =>
    existing.some(row => row['table'] === table && row['column'] === column);
  const isDone = ({ column }: SchemaStepQuery) =>
    column && has(column.table, column.name) && !has(column.table, column.formerName);
  return [
    ...steps.flatMap(({ queries }) => queries.filter(query => !isDone(query))),
    { sql: `PRAGMA user_version = ${steps.at(-1)!.resultingSchemaVersion}` },
  ];
}
