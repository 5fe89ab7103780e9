import { expect, test } from './journey.ts';

test('the app opens on its home page', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/home$/);
  await expect(page.getByText('Welcome to Brimley')).toBeVisible();
});
