export type SqlValue = string | number | null;

/** One row of a result, its values under the names of their columns. */
export type Row = Record<string, SqlValue>;

export interface Statement {
  sql: string;
  values?: readonly SqlValue[];
}

/** Some of a table's rows. */
export interface Rows {
  readonly condition: string;
  readonly values: readonly SqlValue[];
}

/** SQLite refuses a statement with more bound parameters than this. */
export const parameterLimit = 999;
