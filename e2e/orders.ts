import type { Page } from '@playwright/test';
import { answer, choose, closeToast, enter, toast } from './actions.ts';
import { expect } from './journey.ts';

/** Creates an order with one line. Starts and ends on the list of orders. */
export async function raiseOrder(page: Page, supplier: string, item: string, quantity: string): Promise<void> {
  const list = page.locator('app-purchase-order-list');
  await list.getByRole('button', { name: 'Add a Purchase Order...' }).click();
  await choose(page, 'Contract', 'Q1042');
  await choose(page, 'Supplier', supplier);
  await page.locator('app-purchase-order-header').getByLabel('Internal Reference').fill(`${item} for gate 4`);
  await page.getByRole('tab', { name: 'Lines' }).click();
  await page.getByRole('button', { name: 'Add a Line...' }).click();
  await choose(page, 'Item Reference', item);
  await enter(page, 'Quantity', quantity);
  await page.getByRole('button', { name: 'Done' }).click();
  await page.locator('app-purchase-order-lines').getByRole('button', { name: 'Save' }).click();
  await answer(page, 'Continue...');
  await expect(toast(page)).toContainText('saved successfully');
  await closeToast(page);
  await expect(list).toBeVisible();
}
