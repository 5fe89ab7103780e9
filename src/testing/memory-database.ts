import type { Provider } from '@angular/core';
import { DatabaseSync } from 'node:sqlite';
import { parameterLimit, type Row, type SqlValue, type Statement } from '../app/infrastructure/database/sql';
import { oneAfterAnother } from '../app/infrastructure/utils/concurrency';
import { type Database, DatabaseEngine } from '../app/platform/database';

/** Provides a real database in memory. Each one opened is new and empty. */
export function provideMemoryDatabase(): Provider {
  return { provide: DatabaseEngine, useFactory: () => new MemoryDatabaseEngine() };
}

export class MemoryDatabaseEngine extends DatabaseEngine {
  override open(): Promise<Database> {
    return Promise.resolve(new MemoryDatabase());
  }
}

export class MemoryDatabase implements Database {
  private readonly sqlite: DatabaseSync;
  private readonly enqueue = oneAfterAnother();

  /** Pass a file's path to get a database that outlives the app. */
  constructor(path = ':memory:') {
    this.sqlite = new DatabaseSync(path);
    this.sqlite.exec('PRAGMA synchronous = OFF'); // tests kill the app, not the machine
  }

  close(): void {
    this.sqlite.close();
  }

  execute(sql: string, values: readonly SqlValue[] = []): Promise<Row[]> {
    return this.enqueue(() => this.run({ sql, values }));
  }

  executeTogether(statements: readonly Statement[]): Promise<void> {
    return this.enqueue(() => {
      this.sqlite.exec('BEGIN');
      try {
        statements.forEach(statement => this.run(statement));
        this.sqlite.exec('COMMIT');
      } catch (error) {
        if (this.sqlite.isTransaction) this.sqlite.exec('ROLLBACK'); // a full disk has ended it already
        throw error;
      }
    });
  }

  private run({ sql, values = [] }: Statement): Row[] {
    if (values.length > parameterLimit) throw new Error('too many SQL variables');
    return this.sqlite
      .prepare(sql)
      .all(...values)
      .map(row => ({ ...row }) as Row);
  }
}
