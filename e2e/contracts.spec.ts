import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { choose, pullDown, tapOption } from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

test('a user searches for a contract, opens its tasks, and returns to the same search', async ({ page, server }) => {
  await startAs(page, 'sarah');
  const [home, list] = [page.locator('app-home'), page.locator('app-contract-list')];
  await home.getByText('Contracts', { exact: true }).click();
  await expect(list.getByText('No Contracts to show')).toBeVisible();
  expect(server.received(Endpoint.getContracts)).toHaveLength(0);

  await pullDown(page, list.locator('ion-content'));
  const rows = list.locator('app-contract-row');
  await expect(rows.first()).toContainText('1042');
  await choose(page, 'Filter Contracts', 'previously marked');
  await expect(rows.filter({ hasText: 'M5005' })).toBeVisible();
  await expect(rows.filter({ hasText: 'Q1042' })).toHaveCount(0);
  await choose(page, 'Filter Contracts', "Don't filter");
  await list.getByRole('searchbox').fill('low ings');
  await expect(rows).toHaveText([/M1072.*Low Ings Farm/]);

  await rows.click();
  await expect(list).toBeHidden();
  await page.goBack();
  await expect(rows).toHaveCount(1);
  await expect(rows.locator('ion-item')).toHaveClass(/active/);
  await list.getByRole('searchbox').fill('nowhere');
  await expect(list.getByText('No Contracts to show')).toBeVisible();

  server.next(Endpoint.getContracts).refuse('The ledger is closed');
  await list.getByRole('searchbox').fill('M5');
  await expect(rows.first()).toContainText('M5001');
  await pullDown(page, list.locator('ion-content'));
  await expect(page.getByText('The ledger is closed')).toBeVisible();
  await expect(rows.first()).toContainText('M5001');
});

test('quotations have a list of their own', async ({ page }) => {
  await startAs(page, 'sarah');
  const list = page.locator('app-contract-list');
  await page.locator('app-home').getByText('Quotations', { exact: true }).click();
  await expect(list.getByText('No Quotations to show')).toBeVisible();
  await pullDown(page, list.locator('ion-content'));
  const row = list.locator('app-contract-row').filter({ hasText: 'Low Ings Farm' });
  await expect(row).toContainText('Q1066');
  await expect(list.getByRole('button', { name: 'Filter Contracts' })).toHaveCount(0);

  await tapOption(row.locator('ion-item-sliding'), 'Tasks');
  await expect(list).toBeHidden();
  await page.goBack();
  await expect(row).toBeVisible();
});
