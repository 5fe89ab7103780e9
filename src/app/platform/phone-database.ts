import type { Row, SqlValue, Statement } from '../infrastructure/database/sql';
import type { Database } from './database';

interface ResultSet {
  rows: { length: number; item(index: number): Row };
}

interface Transaction {
  executeSql(
    sql: string,
    values: readonly SqlValue[],
    success: () => void,
    failure: (transaction: Transaction, error: Failure) => void,
  ): void;
}

/** What the plug-in reports; some of it is no Error. */
interface Failure {
  message: string;
}

interface OpenFile {
  executeSql(
    sql: string,
    values: readonly SqlValue[],
    success: (result: ResultSet) => void,
    failure: (error: Failure) => void,
  ): void;
  transaction(run: (transaction: Transaction) => void, failure: (error: Failure) => void, success: () => void): void;
}

declare global {
  interface Window {
    sqlitePlugin?: {
      openDatabase(
        file: { name: string; location: 'default' },
        success: (file: OpenFile) => void,
        failure: (error: Failure) => void,
      ): void;
    };
  }
}

/** SQLite as the phone's plug-in brings it. The plug-in itself keeps statements and transactions in their order. */
export class PhoneDatabase implements Database {
  static async open(name: string, location: 'default'): Promise<Database> {
    await new Promise(ready => document.addEventListener('deviceready', ready, { once: true }));
    return new Promise((resolve, reject) => {
      const opened = (file: OpenFile) => resolve(new PhoneDatabase(file));
      window.sqlitePlugin!.openDatabase({ name, location }, opened, ({ message }) => reject(new Error(message)));
    });
  }

  private constructor(private readonly file: OpenFile) {}

  execute(sql: string, values: readonly SqlValue[] = []): Promise<Row[]> {
    return new Promise((resolve, reject) => {
      this.file.executeSql(
        sql,
        values,
        ({ rows }) => resolve(Array.from({ length: rows.length }, (_, i) => rows.item(i))),
        ({ message }) => reject(new Error(message)),
      );
    });
  }

  /**
   * Each statement waits for the one before. Given together, the plug-in runs those after a failed one too; and when the
   * disk is full, which ends a transaction at once, they would stay: a table dropped, whose copy could not be written.
   */
  executeTogether(statements: readonly Statement[]): Promise<void> {
    return new Promise((resolve, reject) => {
      let reason: Failure | undefined;
      const runFrom = (index: number, transaction: Transaction) => {
        const statement = statements[index];
        if (!statement) return;
        const { sql, values = [] } = statement;
        transaction.executeSql(
          sql,
          values,
          () => runFrom(index + 1, transaction),
          (_, error) => void (reason = error),
        );
      };
      this.file.transaction(
        transaction => runFrom(0, transaction),
        error => reject(new Error((reason ?? error).message)),
        resolve,
      );
    });
  }
}
