import type { Page } from '@playwright/test';

/** Runs a statement in the app's own database, for what a journey can't reach on the screen. */
export function execute(page: Page, sql: string): Promise<Record<string, string | number | null>[]> {
  return page.workers()[0]!.evaluate(
    statement =>
      new Promise((resolve, reject) => {
        const { postMessage } = self;
        self.postMessage = (answer: { rows?: never[]; failure?: string }) => {
          self.postMessage = postMessage;
          if (answer.rows) resolve(answer.rows);
          else reject(new Error(answer.failure));
        };
        self.dispatchEvent(new MessageEvent('message', { data: { sql: statement } }));
      }),
    sql,
  );
}
