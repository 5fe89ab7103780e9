import { chromium, type Page } from '@playwright/test';
import { startPracticeServer } from '../../back-office/server.ts';
import { browserOptions } from '../browser.ts';

/** A performance measurement and its limit. */
export interface Figure {
  readonly what: string;
  readonly atMost: number;
  /** "×" is a ratio: the time as a multiple of that of a comparable operation. */
  readonly unit: '×' | 'ms';
  /** Gets a blank page for the optimised build, which includes the examples, with its own back office. */
  readonly measure: (page: Page) => Promise<number>;
}

export const measuredApp = 'dist/measured';

/** Uses a new but regular browser profile: private windows read the database file through another process. */
export async function measure({ measure }: Figure): Promise<number> {
  const server = await startPracticeServer({ app: `${measuredApp}/browser` });
  const context = await chromium.launchPersistentContext('', {
    ...browserOptions(),
    baseURL: server.url,
    viewport: { width: 390, height: 844 },
  });
  try {
    return await measure(await context.newPage());
  } finally {
    await context.close();
    await server.close();
  }
}

/** SQL for a table `number` with the column `i` from 1 to `last`, to insert many rows with one statement. */
export function numbers(last: number): string {
  return `WITH RECURSIVE number(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM number WHERE i < ${last})`;
}

/** Runs one of the comparisons in `src/examples/comparisons`. */
export async function readComparison(page: Page, name: string): Promise<number> {
  await page.goto(`/examples/comparisons/${name}`);
  const result = await page.locator('app-comparison output:not(:empty)').innerText({ timeout: 120_000 });
  if (!Number(result)) throw new Error(result); // an error message
  return Number(result);
}

/** Milliseconds from a page event until an element that contains the text has been painted. */
export async function timeToScreen(page: Page, event: string, element: string, act: () => Promise<void>, text = '') {
  const time = page.evaluate(
    ([event, element, text]) =>
      new Promise<number>(resolve => {
        const begin = () => {
          const started = performance.now();
          const look = () => {
            const found = document.querySelector(element);
            if (!found?.checkVisibility() || !found.textContent.includes(text)) requestAnimationFrame(look);
            else setTimeout(() => resolve(performance.now() - started)); // once it has been painted
          };
          requestAnimationFrame(look);
        };
        addEventListener(event, begin, { once: true, capture: true });
      }),
    [event, element, text] as const,
  );
  await act();
  return time;
}

/** Milliseconds from a page event until a change to an element has been painted. */
export async function timeToChange(page: Page, event: string, element: string, act: () => Promise<void>) {
  const time = page.evaluate(
    ([event, element]) =>
      new Promise<number>(resolve => {
        const read = () => document.querySelector(element)?.outerHTML;
        const begin = () => {
          const [started, before] = [performance.now(), read()];
          const look = () => {
            if (read() === before) requestAnimationFrame(look);
            else setTimeout(() => resolve(performance.now() - started)); // once it has been painted
          };
          requestAnimationFrame(look);
        };
        addEventListener(event, begin, { once: true, capture: true });
      }),
    [event, element] as const,
  );
  await act();
  return time;
}

/** The longest time between two frames during an action, in milliseconds. */
export async function longestPause(page: Page, act: () => Promise<void>): Promise<number> {
  const watch = await page.evaluateHandle(() => {
    const watch = { longest: 0, last: performance.now(), isOver: false };
    const draw = (now: number) => {
      watch.longest = Math.max(watch.longest, now - watch.last);
      watch.last = now;
      if (!watch.isOver) requestAnimationFrame(draw);
    };
    requestAnimationFrame(draw);
    return watch;
  });
  await act();
  return watch.evaluate(watch => {
    watch.isOver = true;
    return watch.longest;
  });
}
