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

/** All migrations from the initial to the current schema, in order. */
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
 * Statements that apply the steps and set the version number. Run them in one transaction. Skips columns that already
 * exist: earlier builds set the number separately, so it can be too low.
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
