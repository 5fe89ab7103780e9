import type { SqlValue } from '../../app/infrastructure/database/sql';

export interface BareTable {
  readonly name: string;
  readonly definition: string;
  readonly rows: readonly (readonly SqlValue[])[];
}

/** The least that storing rows can cost: one prepared insert for each table, run row by row in one transaction. */
export class BareWrites {
  private readonly worker = new Worker(new URL('./bare-writes.worker', import.meta.url), { type: 'module' });

  /** Writes the rows into new tables, and tells how many milliseconds the engine took for it. */
  write(...tables: BareTable[]): Promise<number> {
    return new Promise(resolve => {
      this.worker.addEventListener('message', ({ data }) => resolve(data as number), { once: true });
      this.worker.postMessage(tables);
    });
  }
}
