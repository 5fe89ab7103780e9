import type { Row, SqlValue, Statement } from '../infrastructure/database/sql';
import type { Database } from './database';
import type { Answer, Request } from './database-messages';

/** SQLite in a web worker, with its file in the origin-private file system. */
export class BrowserDatabase implements Database {
  private static next?: BrowserDatabase;
  private readonly worker = new Worker(new URL('./database.worker', import.meta.url), { type: 'module' });
  private readonly waiting: ((answer: Answer) => void)[] = [];
  private readonly isStarted = new Promise<boolean>(resolve =>
    this.waiting.push(answer => resolve(!('failure' in answer))),
  );

  /** Starts the engine in advance for the next `open`. Never rejects: `open` will report the problem. */
  static async start(): Promise<void> {
    const database = new BrowserDatabase();
    if (await database.isStarted) this.next = database;
  }

  static async open(name: string): Promise<Database> {
    const database = this.next ?? new BrowserDatabase();
    this.next = undefined;
    try {
      await database.ask({ open: name });
      return database;
    } catch (error) {
      database.worker.terminate();
      throw error;
    }
  }

  private constructor() {
    this.worker.addEventListener('message', ({ data }: MessageEvent<Answer>) => this.waiting.shift()!(data));
    this.worker.addEventListener('error', ({ message }) =>
      this.waiting.splice(0).forEach(answer => answer({ failure: message || 'The database could not be started.' })),
    );
  }

  execute(sql: string, values?: readonly SqlValue[]): Promise<Row[]> {
    return this.ask({ sql, values });
  }

  async executeTogether(statements: readonly Statement[]): Promise<void> {
    await this.ask({ together: statements });
  }

  private ask(request: Request): Promise<Row[]> {
    return new Promise((resolve, reject) => {
      this.waiting.push(answer => ('rows' in answer ? resolve(answer.rows) : reject(new Error(answer.failure))));
      this.worker.postMessage(request);
    });
  }
}
