import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { pullDown } from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

test('a user sets a default contract for new documents, and clears it again', async ({ page, server }) => {
  await startAs(page, 'sarah');
  const home = page.locator('app-home');
  await home.getByText('Default Contract').click();
  const settings = page.locator('app-contract-select');
  await expect(settings.getByText('Leave off')).toBeVisible();
  await settings.getByRole('switch').click();
  await expect(settings.getByText('Last Updated: (unknown)')).toBeVisible();
  await expect(settings.getByText('- Purchase Orders')).toBeVisible();

  await pullDown(page, settings.locator('ion-content'));
  await expect(settings.getByText('Leave off')).toBeVisible(); // nothing was chosen
  await settings.getByRole('switch').click();
  await expect(settings.getByText('Last Updated: Just now')).toBeVisible();
  await settings.getByRole('radio', { name: 'M5001' }).click();
  await pullDown(page, settings.locator('ion-content')); // only scrolls

  await settings.locator('ion-back-button').click();
  await home.getByText('M5001').click();
  await settings.getByRole('switch').click();
  await settings.locator('ion-back-button').click();
  await expect(home.getByText('Always Ask')).toBeVisible();
  expect(server.received(Endpoint.getContracts)).toHaveLength(1);
});
