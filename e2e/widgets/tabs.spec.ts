import type { Page } from '@playwright/test';
import { startAs } from '../sign-in.ts';
import { expect, goToExamples, test } from './examples.ts';

const labels = (page: Page) => page.locator('ion-tab-button ion-label');

test('each type of document opens with its own tabs', async ({ page }) => {
  await startAs(page, 'sarah');
  await goToExamples(page);
  await page.getByText('Open time sheet').click();
  await expect(page).toHaveURL(/\/tabs\/timeSheetHeader$/);
  await expect(labels(page)).toHaveText(['Time Sheet', 'Lines', 'Notes', 'Photos']);
  await expect(page.getByRole('tab', { name: 'Time Sheet' })).toHaveAttribute('aria-selected', 'true');
  await page.getByRole('tab', { name: 'Lines' }).click();
  await expect(page).toHaveURL(/\/tabs\/timeSheetLines$/);

  await page.goBack();
  await page.goBack();
  await page.getByText('Open order', { exact: true }).click();
  await expect(labels(page)).toHaveText(['P/Order', 'Lines', 'Notes', 'Photos']);
  await page.getByRole('tab', { name: 'Photos' }).click();
  await expect(page).toHaveURL(/\/tabs\/gallery$/);
});

test('pages in tabs are notified whenever they are entered or left', async ({ page }) => {
  // Compared as a list, since two pages are visible during a transition.
  const shows = (text: string) => expect(page.locator('app-tab-example:not(.ion-page-hidden) p')).toHaveText([text]);
  await page.goto('/example-tabs/notes?ionic:animated=false');
  await shows('1 in, 0 out');

  // Without a document the first two tabs are disabled.
  await expect(page.getByRole('tab', { name: 'Lines' })).toBeDisabled();
  await page.getByRole('tab', { name: 'Photos' }).click();
  await shows('1 in, 0 out');
  await page.getByRole('tab', { name: 'Notes' }).click();
  await shows('2 in, 1 out');

  await page.getByText('Leave').locator('visible=true').click();
  await expect(page.locator('app-examples')).toBeVisible();
  await page.goBack();
  await shows('3 in, 2 out');
});
