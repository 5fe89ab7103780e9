import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { Row, SqlValue, Statement } from '../infrastructure/database/sql';
import { BrowserDatabase } from './browser-database';
import { PhoneDatabase } from './phone-database';

/** An open database. Runs statements and transactions in the order of the calls, even if they are not awaited. */
export interface Database {
  /** Runs one statement. Rejects with the engine's error message. */
  execute(sql: string, values?: readonly SqlValue[]): Promise<Row[]>;
  /** Runs the statements in one transaction: all of them or none, `PRAGMA user_version` included. */
  executeTogether(statements: readonly Statement[]): Promise<void>;
}

/** Opens databases with a native plug-in on phones, and with a web worker in browsers. */
@Service()
export class DatabaseEngine {
  /** Opens the file with exactly this name, creating it if necessary. Rejects with a message for the user. */
  open(name: string): Promise<Database> {
    return Capacitor.isNativePlatform() ? PhoneDatabase.open(name) : BrowserDatabase.open(name);
  }
}

/** Call before the app starts: a browser is slow to load the engine, and does it only while the page is idle. */
export async function startDatabaseEngine(): Promise<void> {
  if (!Capacitor.isNativePlatform()) await BrowserDatabase.start();
}
