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

/** An error from the plug-in, which is not always an `Error`. */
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

/** SQLite through the native plug-in, which runs statements and transactions in order. */
export class PhoneDatabase implements Database {
  static async open(name: string): Promise<Database> {
    await new Promise(ready => document.addEventListener('deviceready', ready, { once: true }));
    return new Promise((resolve, reject) => {
      const opened = (file: OpenFile) => resolve(new PhoneDatabase(file));
      const file = { name, location: 'default' } as const;
      window.sqlitePlugin!.openDatabase(file, opened, ({ message }) => reject(new Error(message)));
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
   * Sends each statement after the previous one has succeeded: in a batch, the plug-in would continue after an error.
   * If a full disk had ended the transaction, the rest would be committed, such as dropping an uncopied table.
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
