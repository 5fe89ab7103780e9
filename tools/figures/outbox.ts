import type { Page } from '@playwright/test';
import { execute } from '../../e2e/database.ts';
import { startAs } from '../../e2e/sign-in.ts';
import type { Figure } from './figure.ts';

export const scrollingOutbox: Figure = {
  what: 'the longest time between two frames while scrolling through an outbox of 500 orders',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await startAs(page, 'sarah');
    await raiseOrders(page);
    await page.locator('app-home').getByText('Outbox', { exact: true }).click();
    await page.getByText('0000000001').waitFor();
    const longest = page.evaluate(
      () =>
        new Promise<number>(resolve => {
          let [last, pause] = [performance.now(), 0];
          const draw = (now: number) => {
            pause = Math.max(pause, now - last);
            last = now;
            if (document.querySelectorAll('app-outbox-row').length < 500) requestAnimationFrame(draw);
            else resolve(pause);
          };
          requestAnimationFrame(draw);
        }),
    );
    await page.mouse.move(200, 500);
    let isAtEnd = false;
    void longest.finally(() => (isAtEnd = true));
    while (!isAtEnd) {
      await page.mouse.wheel(0, 700);
      await page.waitForTimeout(50);
    }
    return longest;
  },
};

async function raiseOrders(page: Page): Promise<void> {
  const numbers = (last: number) =>
    `WITH RECURSIVE number(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM number WHERE i < ${last})`;
  await execute(
    page,
    `INSERT INTO NewPurchaseOrder (uuid, companyUuid, purchaseOrderNumber, orderDate, supplierId, hasBeenSent)
     ${numbers(500)} SELECT 'order' || i, uuid, printf('%010d', i), '2026-03-27', '7', 0 FROM number, Company WHERE id = 1`,
  );
  await execute(
    page,
    `INSERT INTO NewPurchaseOrderLine (uuid, purchaseOrderUuid, contractId, description, grossTotal)
     ${numbers(5000)} SELECT 'line' || i, 'order' || (i % 500 + 1), 'contract', 'Line ' || i, 10 FROM number`,
  );
}
