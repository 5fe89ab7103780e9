import type { Page } from '@playwright/test';
import { execute } from '../../e2e/database.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { type Figure, longestPause, numbers } from './figure.ts';

export const scrollingOutbox: Figure = {
  what: 'the longest time between two frames while scrolling through an outbox of 500 orders',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await startAs(page, 'sarah');
    await raiseOrders(page);
    await page.locator('app-home').getByText('Outbox', { exact: true }).click();
    await page.getByText('0000000001').waitFor();
    await page.mouse.move(200, 500);
    return longestPause(page, async () => {
      while ((await page.locator('app-outbox-row').count()) < 500) {
        await page.mouse.wheel(0, 700);
        await page.waitForTimeout(50);
      }
    });
  },
};

async function raiseOrders(page: Page): Promise<void> {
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
