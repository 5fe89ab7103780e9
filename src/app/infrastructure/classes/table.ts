import { parameterLimit, type Row, type SqlValue, type Statement } from './sql';

/** How a value of a record is kept in its column. */
export interface Kind<T> {
  read(value: SqlValue): T;
  write(value: T): SqlValue;
}

interface Column<T> {
  field: keyof T & string;
  kind: Kind<never>;
}

type DeclareColumn<T> = <K extends keyof T & string>(field: K, kind: Kind<T[K]>) => Column<T>;

/** A flag is stored as 1 or 0. */
export const flag: Kind<boolean> = { read: value => value === 1, write: value => (value ? 1 : 0) };
export const text: Kind<string> = { read: value => String(value ?? ''), write: value => value };
export const number: Kind<number> = { read: value => Number(value ?? 0), write: value => value };

/** A table's columns, declared once: reading, writing and multi-row inserts follow from them. */
export class Table<T extends object> {
  private readonly columns: [name: string, column: Column<T>][];

  constructor(
    readonly name: string,
    private readonly create: () => T,
    declare: (column: DeclareColumn<T>) => Record<string, Column<T>>,
  ) {
    this.columns = Object.entries(declare((field, kind) => ({ field, kind: kind as Kind<never> })));
  }

  read(row: Row): T {
    const record = this.create() as Record<string, unknown>;
    for (const [name, { field, kind }] of this.columns) record[field] = kind.read(row[name] ?? null);
    return record as T;
  }

  write(record: T): Row {
    return Object.fromEntries(
      this.columns.map(([name, { field, kind }]) => [name, kind.write(record[field] as never)]),
    );
  }

  /** Statements that insert the records, each replacing the stored row of the same key. */
  replace(records: readonly T[]): Statement[] {
    const names = this.columns.map(([name]) => name);
    const group = `(${names.map(() => '?').join(',')})`;
    return chunks(records, Math.floor(parameterLimit / names.length)).map(chunk => ({
      sql: `INSERT OR REPLACE INTO ${this.name} (${names.join(', ')}) VALUES ${chunk.map(() => group).join(',')}`,
      values: chunk.flatMap(record => Object.values(this.write(record))),
    }));
  }
}

export function chunks<T>(list: readonly T[], size: number): T[][] {
  return Array.from({ length: Math.ceil(list.length / size) }, (_, i) => list.slice(i * size, (i + 1) * size));
}
