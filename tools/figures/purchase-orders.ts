import type { Page } from '@playwright/test';
import { execute } from '../../e2e/database.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { median } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, numbers, readComparison, timeToScreen } from './figure.ts';

export const savingOrder: Figure = {
  what: 'saving an order of 200 lines with 20 photos, compared with writing the same rows directly',
  atMost: 3,
  unit: '×',
  measure: page => readComparison(page, 'saving-an-order'),
};

export const typingQuantity: Figure = {
  what: 'recalculating a line after its quantity was entered, in an order of 200 lines',
  atMost: 50,
  unit: 'ms',
  async measure(page) {
    await startAs(page, 'sarah');
    await openLineOfLongOrder(page);
    const times: number[] = [];
    for (let quantity = 1; quantity <= 11; quantity++) {
      await page.getByRole('button', { name: 'Quantity:' }).click();
      const field = page.locator('mlo-input-dialog').getByLabel('Quantity');
      await field.fill(String(quantity));
      const discount = `[aria-label="Total Discount: ${quantity}.00"]`;
      // The dialog closes after a short delay, which does not count.
      times.push(await timeToScreen(page, 'ionModalWillDismiss', discount, () => field.press('Enter')));
      await field.waitFor({ state: 'detached' });
    }
    return median(times);
  },
};

/** Opens a line at £10.00 with a discount of 10 %. */
async function openLineOfLongOrder(page: Page): Promise<void> {
  await execute(
    page,
    `INSERT INTO NewPurchaseOrder (uuid, companyUuid, purchaseOrderNumber, contractId, variationNumber, supplierId)
     SELECT 'order', uuid, '0000000815', 'contract', 0, '7' FROM Company WHERE id = 1`,
  );
  await execute(
    page,
    `INSERT INTO NewPurchaseOrderLine
       (uuid, purchaseOrderUuid, contractId, variationNumber, itemReference, description, price, discountPercent)
     ${numbers(200)}
     SELECT 'line' || i, 'order', 'contract', 0, 'ITEM' || i, 'Line ' || i, 10, 10 FROM number`,
  );
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
  await page.getByText('0000000815').click();
  await page.getByRole('tab', { name: 'Lines' }).click();
  await page.getByText('Line 1', { exact: true }).click();
}
