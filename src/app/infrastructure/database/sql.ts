export type SqlValue = string | number | null;

/** A result row: values by column name. */
export type Row = Record<string, SqlValue>;

export interface Statement {
  sql: string;
  values?: readonly SqlValue[];
}

/** A condition that selects some of a table's rows, with its parameters. */
export interface Rows {
  readonly condition: string;
  readonly values: readonly SqlValue[];
}

/** SQLite refuses a statement with more bound parameters than this. */
export const parameterLimit = 999;
