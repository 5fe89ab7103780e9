import initialise, { type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { SqlValue } from '../../app/infrastructure/database/sql';
import type { BareTable } from './bare-writes';

const loadSqlite = initialise as (options: { locateFile(file: string): string }) => Promise<Sqlite3Static>;
const opened = open();

addEventListener('message', ({ data }: MessageEvent<readonly BareTable[]>) => {
  void write(data).then(milliseconds => postMessage(milliseconds));
});

async function open() {
  const sqlite = await loadSqlite({ locateFile: file => `/sqlite/${file}` });
  const files = await sqlite.installOpfsSAHPoolVfs({ name: 'bare.db' });
  const database = new files.OpfsSAHPoolDb('/bare.db');
  database.exec('PRAGMA page_size = 65536; PRAGMA locking_mode = exclusive; PRAGMA journal_mode = truncate');
  return database;
}

async function write(tables: readonly BareTable[]): Promise<number> {
  const database = await opened;
  for (const { name, definition } of tables) database.exec(`DROP TABLE IF EXISTS ${name}; ${definition}`);
  const started = performance.now();
  database.exec('BEGIN');
  for (const { name, rows } of tables) {
    const insert = database.prepare(`INSERT INTO ${name} VALUES (${rows[0]!.map(() => '?').join()})`);
    for (const row of rows) insert.bind(row as SqlValue[]).stepReset();
    insert.finalize();
  }
  database.exec('COMMIT');
  return performance.now() - started;
}
