import initialise, { type Database, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { Row, Statement } from '../infrastructure/database/sql';
import type { Answer, Request } from './database-messages';

const loadSqlite = initialise as (options: { locateFile(file: string): string }) => Promise<Sqlite3Static>;

/** Starts loading before the first request. */
const loading = loadSqlite({ locateFile: file => `/sqlite/${file}` });
let database: Database;

addEventListener('message', ({ data }: MessageEvent<Request>) => {
  answerTo(data).then(reply, ({ message }: Error) =>
    reply({ failure: message.replace(/^SQLITE_\w+: sqlite3 result code \d+: /, '') }),
  );
});

reply({ rows: [] });

function reply(answer: Answer): void {
  postMessage(answer);
}

/** Only `open` is asynchronous, and the page waits for it before it sends other requests. So answers stay in order. */
async function answerTo(request: Request): Promise<Answer> {
  if ('open' in request) await open(request.open);
  else if ('together' in request) runTogether(request.together);
  else return { rows: run(request) };
  return { rows: [] };
}

async function open(name: string): Promise<void> {
  await reserve(name);
  const sqlite = await loading;
  const files = await sqlite.installOpfsSAHPoolVfs({ name });
  database = new files.OpfsSAHPoolDb(`/${name}`);
  // Browser storage takes as long to write one byte as a large page.
  database.exec('PRAGMA page_size = 65536; PRAGMA locking_mode = exclusive; PRAGMA journal_mode = truncate');
}

/** Only one tab at a time can open the file. A tab that is reloading needs a moment to release it. */
function reserve(name: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const keep = () => new Promise(() => resolve());
    navigator.locks
      .request(name, { signal: AbortSignal.timeout(2000) }, keep)
      .catch(() =>
        reject(new Error('The app is open in another tab or window. Close it there, then reload this page.')),
      );
  });
}

function run({ sql, values }: Statement): Row[] {
  return database.selectObjects(sql, values) as Row[];
}

function runTogether(statements: readonly Statement[]): void {
  database.exec('BEGIN');
  try {
    statements.forEach(run);
    database.exec('COMMIT');
  } catch (error) {
    try {
      database.exec('ROLLBACK');
    } catch {
      // Some errors, such as a full disk, have already ended the transaction.
    }
    throw error;
  }
}
