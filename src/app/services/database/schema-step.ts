import type { Statement } from '../../infrastructure/database/sql';
import type { SchemaVersion } from '../../infrastructure/enums/schema-version';
import type { TableName } from '../../infrastructure/enums/table-name';

/** A migration that runs once on every device. Never edit a released step: add another one. */
export interface SchemaStep {
  resultingSchemaVersion: SchemaVersion;
  /** Shown in the schema history. */
  description: string;
  queries: readonly SchemaStepQuery[];
}

export interface SchemaStepQuery extends Statement {
  /** The column that this adds, or renames from `formerName`. */
  column?: { table: TableName; name: string; formerName?: string };
}

/** Tables by name, each with its columns as SQL. */
type Tables = Partial<Record<TableName, string>>;

export function step(
  resultingSchemaVersion: SchemaVersion,
  description: string,
  queries: (SchemaStepQuery | SchemaStepQuery[])[],
): SchemaStep {
  return { resultingSchemaVersion, description, queries: queries.flat() };
}

export function createTables(tables: Tables): SchemaStepQuery[] {
  return Object.entries(tables).map(([table, columns]) => ({
    sql: `CREATE TABLE IF NOT EXISTS ${table} (${columns})`,
  }));
}

export function addColumns(table: TableName, ...columns: string[]): SchemaStepQuery[] {
  return columns.map(column => ({
    sql: `ALTER TABLE ${table} ADD COLUMN ${column}`,
    column: { table, name: nameOf(column) },
  }));
}

/**
 * Adds columns to a table of downloaded records and deletes its rows, so that they are downloaded again. Otherwise they
 * would hold the columns' defaults, and editing one would overwrite the real values in the back office.
 */
export function addDownloadedColumns(table: TableName, ...columns: string[]): SchemaStepQuery[] {
  return [...addColumns(table, ...columns), deleteRows(table)];
}

export function renameColumn(table: TableName, formerName: string, name: string): SchemaStepQuery {
  return {
    sql: `ALTER TABLE ${table} RENAME COLUMN ${formerName} TO ${name}`,
    column: { table, name, formerName },
  };
}

export function deleteRows(table: TableName): SchemaStepQuery {
  return { sql: `DELETE FROM ${table}` };
}

export function dropTable(table: TableName): SchemaStepQuery {
  return { sql: `DROP TABLE ${table}` };
}

/** Changes column types, which SQLite can't do in place: creates new tables and moves the rows. */
export function rebuildTables(tables: Tables): SchemaStepQuery[] {
  return Object.entries(tables).flatMap(([table, columns]) => {
    const names = columns.split(',').map(nameOf).join(', ');
    return [
      { sql: `CREATE TABLE IF NOT EXISTS ${table}_NEW (${columns})` },
      { sql: `INSERT INTO ${table}_NEW (${names}) SELECT ${names} FROM ${table}` },
      { sql: `DROP TABLE ${table}` },
      { sql: `ALTER TABLE ${table}_NEW RENAME TO ${table}` },
    ];
  });
}

function nameOf(column: string): string {
  return column.trim().split(' ', 1)[0]!;
}
