import { penniesAsText, readFigure, toPennies } from '../utils/money';
import { parameterLimit, type Row, type Rows, type SqlValue, type Statement } from './sql';

/** Converts a field to and from its column. An area can define kinds of its own. */
export interface Kind<T> {
  /** `undefined` leaves the record's own default. */
  readonly read: (value: SqlValue) => T | undefined;
  readonly write: (value: T) => SqlValue;
}

/** Always bound as a string: some engines store a number in a text column as "17.0". */
export const text: Kind<string> = { read: value => String(value ?? ''), write: value => String(value) };
/** A reply may hold a number as text. */
export const number: Kind<number> = { read: value => readFigure(value) || 0, write: value => readFigure(value) || 0 };
/** A number that may be missing. Reads blank and unreadable text as null, unlike `number`, which reads it as 0. */
export const figure: Kind<number | null> = {
  read: value => {
    const read = readFigure(value);
    return isNaN(read) ? null : read;
  },
  write: value => value,
};
/** An amount in pounds, rounded to whole pennies. */
export const money: Kind<number> = {
  read: value => toPennies(readFigure(value) || 0),
  write: value => penniesAsText(readFigure(value) || 0),
};
/** Stored as 1 or 0; only 1 reads as true. Replies may send flags as numbers or strings. */
export const flag: Kind<boolean> = { read: value => value === 1, write: value => (saysNo.has(value) ? 0 : 1) };
const saysNo = new Set<unknown>([false, 0, '', '0', 'false']);

/** A value of a constant object such as `LineMode`. Unknown codes are kept: a newer back office may send them. */
export function code<const V extends Record<string, string | number>>(vocabulary: V): Kind<V[keyof V]> {
  const codes = new Map(Object.values(vocabulary).map(value => [String(value), value]));
  return {
    read: value => (value === null ? undefined : (codes.get(String(value)) ?? value)) as V[keyof V] | undefined,
    write: value => value,
  };
}

/** Makes a kind nullable. */
export function orNone<T>({ read, write }: Kind<T>): Kind<T | null> {
  return {
    read: value => (value === null ? null : read(value)),
    write: value => (value === null ? null : write(value)),
  };
}

/** Makes a kind nullable, and reads 0, "" and the given placeholders as null too. */
export function orNoneIfEmpty<T>(kind: Kind<T>, ...placeholders: string[]): Kind<T | null> {
  const { read, write } = orNone(kind);
  const empty = new Set<SqlValue>([0, '', ...placeholders]);
  return { read: value => read(empty.has(value) ? null : value), write };
}

type Kinds<T> = { readonly [K in keyof T]?: Kind<NonNullable<T[K]>> };

/** Converts outside values to the types of these kinds, for example "12" to 12. */
export function understand<T extends object>(values: T, kinds: Kinds<T>): T {
  const understood = { ...values } as Record<string, unknown>;
  for (const [field, kind] of Object.entries(kinds) as [string, Kind<unknown>][])
    if (understood[field] != null) understood[field] = kind.read(kind.write(understood[field]));
  return understood as T;
}

interface Column {
  readonly field: string;
  readonly kind: Kind<unknown>;
}

const allRows: Rows = { condition: 'TRUE', values: [] };

type DeclareColumn<T> = <K extends keyof T & string>(field: K, kind: Kind<T[K]>) => Column;

/** A record as a reply sends it: any field may be missing or null, and there may be unknown ones. */
export type Given<T> = {
  readonly [K in keyof T]?: (T[K] extends readonly (infer Child)[] ? readonly Given<Child>[] : T[K]) | null;
};

/** Maps records to table rows. The columns are declared once; reading, writing and SQL statements follow from them. */
export class Table<T extends object, C extends string = string> {
  readonly columns: readonly C[];
  private readonly fields: readonly Column[];

  /** For tables of child records, `parent` is the column that holds the parent's key. */
  constructor(
    readonly name: string,
    private readonly create: () => T,
    declare: (column: DeclareColumn<T>) => Record<C, Column>,
    private readonly parent?: NoInfer<C>,
  ) {
    const declared = declare((field, kind) => ({ field, kind: kind as unknown as Kind<unknown> }));
    this.columns = Object.keys(declared) as C[];
    this.fields = Object.values(declared);
  }

  /** The primary key, which is the column declared first. */
  get key(): C {
    return this.columns[0]!;
  }

  /** Child tables without a primary key declare the parent's key first. */
  get hasKey(): boolean {
    return this.key !== this.parent;
  }

  get isOfChildren(): boolean {
    return !!this.parent;
  }

  read(row: Row): T {
    const record = this.create() as Record<string, unknown>;
    // Backwards, so that the first column wins when two share a field.
    for (let i = this.fields.length - 1; i >= 0; i--) {
      const { field, kind } = this.fields[i]!;
      const value = kind.read(row[this.columns[i]!] ?? null);
      if (value !== undefined) record[field] = value;
    }
    return record as T;
  }

  /** A copy of the record with some fields set by column name. */
  with(record: Given<T>, values: Partial<Record<C, SqlValue>>): Given<T> {
    const fields = Object.entries(values).map(([column, value]) => [
      this.fields[this.columns.indexOf(column as C)]!.field,
      value,
    ]);
    return { ...record, ...(Object.fromEntries(fields) as Given<T>) };
  }

  understand(values: Partial<T>): Partial<T> {
    return understand(values, Object.fromEntries(this.fields.map(({ field, kind }) => [field, kind])) as Kinds<T>);
  }

  write(record: Given<T>): Row {
    const row: Row = {};
    this.fields.forEach(({ field, kind }, i) => {
      const value = (record as Record<string, unknown>)[field];
      row[this.columns[i]!] = value == null ? null : kind.write(value);
    });
    return row;
  }

  /** Inserts the records. Stored ones with the same key are overwritten and keep their place. */
  replace(records: readonly Given<T>[]): Statement[] {
    return this.insert(records.map(record => this.write(record)));
  }

  /** Writes only these fields of a stored record. */
  update(key: C, value: SqlValue, changes: Partial<T>): Statement[] {
    return this.updateWhere({ condition: `${key} = ?`, values: [value] }, changes);
  }

  /** Writes only these fields of stored records. */
  updateWhere(rows: Rows, changes: Partial<T>): Statement[] {
    const values = changes as Record<string, unknown>;
    const changed = this.fields.flatMap(({ field, kind }, i) =>
      field in values ? [{ column: this.columns[i]!, value: kind.write(values[field]) }] : [],
    );
    if (!changed.length) return [];
    const assignments = changed.map(({ column }) => `${column} = ?`).join(', ');
    return [
      {
        sql: `UPDATE ${this.name} SET ${assignments} WHERE ${rows.condition}`,
        values: [...changed.map(change => change.value), ...rows.values],
      },
    ];
  }

  /** Replaces all children of the parent with these records. */
  replaceChildren(parentKey: string, children: readonly Given<T>[]): Statement[] {
    const rows = children.map(child => ({ ...this.write(child), [this.parentColumn]: parentKey }));
    return [this.deleteChildren([parentKey]), ...this.insert(rows)];
  }

  deleteChildren(parentKeys: readonly string[]): Statement {
    return this.deleteWhere(this.parentColumn, parentKeys);
  }

  childrenOf(parentKeys: readonly string[]): Rows {
    return this.rowsWhere(this.parentColumn, parentKeys);
  }

  /** The rows with one of these values. All values travel in one JSON parameter, so the list can have any length. */
  rowsWhere(column: C, values: readonly SqlValue[]): Rows {
    return { condition: `${column} IN (SELECT value FROM json_each(?))`, values: [JSON.stringify(values)] };
  }

  deleteWhere(column: C, values: readonly SqlValue[]): Statement {
    const rows = this.rowsWhere(column, values);
    return { sql: `DELETE FROM ${this.name} WHERE ${rows.condition}`, values: rows.values };
  }

  /** Selects rows in the order in which they were inserted. */
  select({ condition, values }: Rows = allRows, columns = '*'): Required<Statement> {
    return { sql: `SELECT ${columns} FROM ${this.name} WHERE ${condition} ORDER BY rowid`, values };
  }

  /** Inserts any number of records. One JSON parameter is twice as fast in SQLite as binding each value. */
  insertAsText(records: readonly Given<T>[], into = this.name): Statement {
    const values = this.columns.map((_, i) => `value ->> ${i}`).join(', ');
    const rows = records.map(record => Object.values(this.write(record)));
    return {
      sql: `INSERT INTO ${into} (${this.columns.join(', ')}) SELECT ${values} FROM json_each(?)`,
      values: [JSON.stringify(rows)],
    };
  }

  /** Returns all rows as one JSON text: several times faster for thousands of rows. Parse it with `readText`. */
  selectAsText(rows: Rows): Required<Statement> {
    const { sql, values } = this.select(rows);
    return { sql: `SELECT json_group_array(json_array(${this.columns.join(', ')})) AS rows FROM (${sql})`, values };
  }

  readText([result]: readonly Row[]): T[] {
    const rows = JSON.parse(String(result!['rows'])) as SqlValue[][];
    return rows.map(values => this.read(Object.fromEntries(values.map((value, i) => [this.columns[i], value])) as Row));
  }

  get parentColumn(): C {
    if (!this.parent) throw new Error(`${this.name} is declared without a parent`);
    return this.parent;
  }

  private insert(rows: readonly Row[]): Statement[] {
    const group = `(${this.columns.map(() => '?').join(',')})`;
    // Unlike INSERT OR REPLACE, this doesn't move stored rows to the end.
    const overwriting = `ON CONFLICT DO UPDATE SET ${this.columns.map(column => `${column} = excluded.${column}`).join(', ')}`;
    return chunks(rows, Math.floor(parameterLimit / this.columns.length)).map(chunk => ({
      sql: `INSERT INTO ${this.name} (${this.columns.join(', ')})
        VALUES ${chunk.map(() => group).join(',')} ${overwriting}`,
      values: chunk.flatMap(row => this.columns.map(column => row[column]!)),
    }));
  }
}

export function chunks<T>(list: readonly T[], size: number): T[][] {
  return Array.from({ length: Math.ceil(list.length / size) }, (_, i) => list.slice(i * size, (i + 1) * size));
}
