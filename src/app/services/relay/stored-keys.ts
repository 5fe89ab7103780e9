import type { Row, SqlValue } from '../../infrastructure/database/sql';
import { uuid } from '../../infrastructure/utils/uuid';

type Name = SqlValue | undefined;

/** The keys of stored rows by what the back office knows these by: orders and settings hold the keys. */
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

  /** Gives each stored key once, so that entries of the same name stay apart, and a new one when there is none left. */
  take(...names: Name[]): string {
    return this.takeStored(...names) ?? uuid();
  }

  /** For tables that give new keys themselves. */
  takeStored(...names: Name[]): string | undefined {
    return this.keys.get(nameOf(names))?.shift();
  }
}

/** By value: some columns keep an id as text that comes as a number. */
function nameOf(names: readonly Name[]): string {
  return JSON.stringify(names.map(name => String(name ?? '')));
}
