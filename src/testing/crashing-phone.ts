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
 * A phone on which the app can be killed before and after every access to the database or the network. What has been
 * written or sent by then remains. The restarted app opens the same file.
 */
export class CrashingPhone {
  /** Rejects when the app is killed. */
  death: Promise<never> = never;
  onStep?: () => void;
  onRequest?: (request: Record<string, never>) => void;
  /** Called when the app has received a reply or written something, and has not been killed. */
  onReply?: (request: Record<string, never>, reply: string) => void;
  onWritten?: () => void;

  private database?: MemoryDatabase;
  private life?: Life;

  constructor(private readonly path: string) {}

  /** The providers for a restarted app. */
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
      this.onReply?.(body, reply.data as string);
      return reply;
    };
    return [
      { provide: DatabaseEngine, useValue: { open: () => Promise.resolve(open) } },
      { provide: Http, useValue: { post } },
    ];
  }

  /** Every access counts as two steps: one before and one after it. */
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
