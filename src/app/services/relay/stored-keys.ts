import type { Row, SqlValue } from '../../infrastructure/database/sql';
import { uuid } from '../../infrastructure/utils/uuid';

type Name = SqlValue | undefined;

/**
 * The keys of stored rows, by the values of the columns that identify a row in replies. Downloaded rows must keep their
 * keys, because orders and settings refer to them.
 */
export class StoredKeys {
  private readonly keys = new Map<string, string[]>();

  add(rows: readonly Row[], columns: readonly string[]): void {
    for (const row of rows) {
      const name = nameOf(columns.map(column => row[column]));
      const keys = this.keys.get(name);
      const key = String(row['key']);
      if (keys) keys.push(key);
      else this.keys.set(name, [key]);
    }
  }

  /** Returns each stored key only once, so that entries with the same id get different keys. Then creates new ones. */
  take(...names: Name[]): string {
    return this.takeStored(...names) ?? uuid();
  }

  /** The keys that have not been taken: those of records that the list lacks. */
  get left(): string[] {
    return [...this.keys.values()].flat();
  }

  /** For tables that generate their own keys. */
  takeStored(...names: Name[]): string | undefined {
    return this.keys.get(nameOf(names))?.shift();
  }
}

/** Compares as text: some columns store an id as text that replies send as a number. */
function nameOf(names: readonly Name[]): string {
  return JSON.stringify(names.map(name => String(name ?? '')));
}
