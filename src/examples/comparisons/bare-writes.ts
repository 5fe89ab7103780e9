import type { SqlValue } from '../../app/infrastructure/database/sql';

export interface BareTable {
  readonly name: string;
  readonly definition: string;
  readonly rows: readonly (readonly SqlValue[])[];
}

/** The fastest way to store rows: one prepared insert per table, run row by row in a single transaction. */
export class BareWrites {
  private readonly worker = new Worker(new URL('./bare-writes.worker', import.meta.url), { type: 'module' });

  /** Writes the rows to new tables. Returns how long the engine took, in milliseconds. */
  write(...tables: BareTable[]): Promise<number> {
    return new Promise(resolve => {
      this.worker.addEventListener('message', ({ data }) => resolve(data as number), { once: true });
      this.worker.postMessage(tables);
    });
  }
}
