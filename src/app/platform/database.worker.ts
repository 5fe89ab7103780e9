import initialise, { type Database, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { Row, Statement } from '../infrastructure/database/sql';
import type { Answer, Request } from './database-messages';

const loadSqlite = initialise as (options: { locateFile(file: string): string }) => Promise<Sqlite3Static>;

/** Under way before anybody asks. */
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

/** Only the opening waits for something, and nothing else is asked before it is done: answers keep the order of the requests. */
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
  // A browser's files take as long for a byte as for a large page.
  database.exec('PRAGMA page_size = 65536; PRAGMA locking_mode = exclusive; PRAGMA journal_mode = truncate');
}

/** One page at a time can have the file. One that is being reloaded needs a moment to let go of it. */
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
      // A full disk, for one, has ended the transaction already.
    }
    throw error;
  }
}
