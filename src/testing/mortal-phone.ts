import type { Provider } from '@angular/core';
import { type Database, DatabaseEngine } from '../app/platform/database';
import { Http } from '../app/platform/http';
import { MemoryDatabase } from './memory-database';

const never = new Promise<never>(() => undefined);

interface Life {
  stepsLeft: number;
  end: () => void;
}

/**
 * A phone on which the app can be killed before and after everything that it waits for. The file and the back office have
 * then seen what they have seen, and the app hears no more. Its next life opens the same file.
 */
export class MortalPhone {
  /** Rejects when the app is killed. */
  death: Promise<never> = never;
  onStep?: () => void;
  onRequest?: (request: Record<string, never>) => void;
  /** The app has a reply, or has written, and lives. */
  onReply?: (request: Record<string, never>, reply: string) => void;
  onWritten?: () => void;

  private database?: MemoryDatabase;
  private life?: Life;

  constructor(private readonly path: string) {}

  /** What a new life of the app runs on. */
  startAnew(): Provider[] {
    this.database?.close();
    const database = (this.database = new MemoryDatabase(this.path));
    const life = this.begin();
    const open: Database = {
      execute: (sql, values) => this.wait(life, () => database.execute(sql, values)),
      executeTogether: async statements => {
        await this.wait(life, () => database.executeTogether(statements));
        this.onWritten?.();
      },
    };
    const http = new Http();
    const post = async (url: string, body: Record<string, never>, headers: Record<string, string>) => {
      const reply = await this.wait(life, () => {
        this.onRequest?.(body);
        return http.post(url, body, headers);
      });
      this.onReply?.(body, reply.data);
      return reply;
    };
    return [
      { provide: DatabaseEngine, useValue: { open: () => Promise.resolve(open) } },
      { provide: Http, useValue: { post } },
    ];
  }

  /** Every wait is two steps: what is waited for, and its outcome. */
  killAfter(steps: number): void {
    this.life!.stepsLeft = steps;
  }

  private begin(): Life {
    const { promise, reject } = Promise.withResolvers<never>();
    promise.catch(() => undefined);
    this.death = promise;
    return (this.life = { stepsLeft: Infinity, end: () => reject(new Error('The app has been killed')) });
  }

  private async wait<T>(life: Life, work: () => Promise<T>): Promise<T> {
    if (this.isOver(life)) return never;
    this.onStep?.();
    try {
      return await work();
    } finally {
      if (this.isOver(life)) await never;
    }
  }

  private isOver(life: Life): boolean {
    if (life.stepsLeft-- > 0) return false;
    life.end();
    return true;
  }
}
