import { expect, test } from './examples.ts';

test('draws icons from both icon sets', async ({ page }) => {
  const row = page.locator('app-icon-examples ion-item').first();
  await expect(row.locator('ion-icon svg')).toBeVisible();
  await expect(row.locator('fa-icon svg')).toBeVisible();
});
