import { readFileSync } from 'node:fs';
import { DatabaseSync, type SQLInputValue } from 'node:sqlite';

type Callback = (answer?: unknown) => void;
interface Batch {
  executes: { sql: string; params: SQLInputValue[] }[];
}

/**
 * Runs the real script of the phones' SQLite plug-in with a simulated native side. As on a phone, values travel as
 * JSON, and a batch continues after an error.
 */
export function installPhonePlugin(): void {
  const file = new DatabaseSync(':memory:');

  const run = (sql: string, params: SQLInputValue[]) => {
    try {
      return { type: 'success', result: { rows: file.prepare(sql).all(...params) } };
    } catch (error) {
      return { type: 'error', result: { message: (error as Error).message, code: 0 } };
    }
  };

  const exec = (success: Callback, _: Callback, service: string, action: string, args: unknown[]) => {
    const batch = JSON.parse(JSON.stringify(args[0])) as Batch;
    setTimeout(() => {
      if (action !== 'backgroundExecuteSqlBatch') success();
      else success(JSON.parse(JSON.stringify(batch.executes.map(({ sql, params }) => run(sql, params)))));
    });
  };

  const script = readFileSync('node_modules/cordova-sqlite-storage/www/SQLitePlugin.js', 'utf8');
  // eslint-disable-next-line @typescript-eslint/no-implied-eval
  new Function('cordova', script).call(window, { exec });
}
