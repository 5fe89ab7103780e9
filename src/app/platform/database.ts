import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { Row, SqlValue, Statement } from '../infrastructure/database/sql';
import { BrowserDatabase } from './browser-database';
import { PhoneDatabase } from './phone-database';

/** An open database. Everything given to it runs in the order in which it was given, also when nobody waits. */
export interface Database {
  /** Runs one statement. Rejects with an Error that says what the engine said. */
  execute(sql: string, values?: readonly SqlValue[]): Promise<Row[]>;
  /** Runs the statements in one transaction: all of them or none, `PRAGMA user_version` included. */
  executeTogether(statements: readonly Statement[]): Promise<void>;
}

/** Opens databases with the engine of the device at hand. */
@Service()
export class DatabaseEngine {
  /** Opens the file of exactly this name, made if it is missing. Rejects with an Error whose text is for the user. */
  open(name: string, location: 'default'): Promise<Database> {
    return Capacitor.isNativePlatform() ? PhoneDatabase.open(name, location) : BrowserDatabase.open(name);
  }
}

/** In a browser the engine takes longest to start, and gets on only while the page pauses: it goes before the app itself. */
export async function startDatabaseEngine(): Promise<void> {
  if (!Capacitor.isNativePlatform()) await BrowserDatabase.start();
}
