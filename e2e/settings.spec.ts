import type { Page } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, choose, closeToast, pressBackKey, pullDown, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const settings = (page: Page) => page.locator('app-settings');
const cleaner = (page: Page) => page.locator('app-storage-cleaner');
const part = (page: Page, name: string) => settings(page).locator('ion-segment-button', { hasText: name }).click();
const isDark = (page: Page) => page.evaluate(() => document.body.classList.contains('dark'));

async function openSettings(page: Page, name?: string): Promise<void> {
  await page.locator('app-home').getByText('App Settings').click();
  if (name) await part(page, name);
}

test('settings take effect at once and survive a restart', async ({ page }) => {
  await startAs(page, 'tom');
  await openSettings(page);
  const example = settings(page).locator('ion-item-sliding');
  await expect(example).toHaveClass(/nudged/);
  await expect(settings(page).getByRole('switch', { name: 'Prefer Dark Mode' })).toBeDisabled();
  await settings(page).getByRole('switch', { name: 'Auto-Switch with System' }).click();
  await settings(page).getByRole('switch', { name: 'Prefer Dark Mode' }).click();
  await expect.poll(() => isDark(page)).toBe(true);
  await choose(page, 'Date Format', 'yyyy/MM/dd');
  await expect(settings(page).getByText(/Example: \d{4}\/\d\d\/\d\d$/)).toBeVisible();
  await settings(page).getByRole('switch', { name: 'Peek at Covered Options' }).click();
  await settings(page).getByRole('switch', { name: 'Scroll to Selected Option' }).click();
  await expect(settings(page).getByText('Lists will always open at the top.')).toBeVisible();

  await settings(page).getByText('Show Me').click();
  const fruits = page.locator('app-mlo-select-dialog');
  await expect(fruits.getByText('Lychee')).toBeInViewport();
  await fruits.getByRole('button', { name: 'Cancel' }).click();

  await page.reload();
  await expect(settings(page).getByText('Items will never peek.')).toBeVisible();
  await expect(settings(page).getByText('Lists will always open at the top.')).toBeVisible();
  await expect(settings(page).getByText(/Example: \d{4}\/\d\d\/\d\d$/)).toBeVisible();
  expect(await isDark(page)).toBe(true);
  await pressBackKey(page);
  await expect(page.locator('app-home').getByText('Tom Barker')).toBeVisible();
});

test('refreshing the account updates user and companies, but no local settings', async ({ page, server }) => {
  const [construction, joinery] = server.office.companies;
  const tom = server.office.users.find(({ loginName }) => loginName === 'tom')!;
  await startAs(page, 'tom');
  await execute(page, "UPDATE Company SET suppliersRefreshed = '2026-01-01T00:00:00Z', defaultContractId = 'mine'");
  server.office.version = '28.0.1';
  tom.settings.name = 'Thomas Barker';
  tom.companyIds = [1, 2];
  construction!.companyParameters.purchaseOrderAuthLimit = 4321;

  await openSettings(page, 'Account');
  const refresh = async () => {
    await settings(page).getByText('Refresh Account Information').click();
    await answer(page, 'Refresh');
  };
  await refresh();
  await expect(toast(page)).toContainText('Settings & Defaults updated successfully');
  await closeToast(page);
  await expect(settings(page).getByText('Thomas Barker')).toBeVisible();
  expect(
    await execute(
      page,
      'SELECT name, purchaseOrderAuthLimit, suppliersRefreshed, defaultContractId FROM Company ORDER BY id',
    ),
  ).toEqual([
    {
      name: construction!.companyName,
      purchaseOrderAuthLimit: 4321,
      suppliersRefreshed: '2026-01-01T00:00:00Z',
      defaultContractId: 'mine',
    },
    expect.objectContaining({ name: joinery!.companyName, suppliersRefreshed: null }),
  ]);
  await part(page, 'About');
  await expect(settings(page).getByText('28.0.1')).toBeVisible();

  await part(page, 'Account');
  server.next(Endpoint.versionCheck).refuse('Comments=Not today');
  server.next(Endpoint.getCompanies).answer({ DispatchCode: 0, statusCode: 0 });
  await refresh();
  await expect(toast(page)).toContainText("The server didn't return any companies");
  await closeToast(page);
  for (const spoil of [
    () => server.next(Endpoint.whoAmI).refuse('Comments=Locked by <b>Sue</b>'),
    () => server.next(Endpoint.whoAmI).answer({ statusCode: 1 }),
    () => server.next(Endpoint.getCompanies).answer('<html>'),
    () => server.next(Endpoint.getCompanies).answer({ DispatchCode: 0, statusCode: 0, companies: 'all' }),
    () => server.next(Endpoint.getCompanies).answer({ DispatchCode: 0, statusCode: 0, companies: [{ id: 1 }] }),
    () => server.next(Endpoint.versionCheck).fail(503),
  ]) {
    spoil();
    await refresh();
    await expect(toast(page)).toContainText('Failed to refresh User Settings');
    await expect(page.locator('ion-loading')).toHaveCount(0);
    await closeToast(page);
  }
  const footer = settings(page).locator('ion-footer');
  await expect(footer).toContainText('Error Log');
  await footer.getByRole('button', { name: 'Error Log' }).click();
  await page.locator('app-relay-errors').getByRole('button', { name: 'Clear' }).click();
  await answer(page, 'Clear');
  await expect(footer).toHaveCount(0);
});

test('a clean-up shrinks the database, and lists can be downloaded again', async ({ page }) => {
  await startAs(page, 'sarah');
  const orders = page.locator('app-order-list mlo-list ion-item');
  const openOrders = async () => {
    await page.locator('app-home').getByText('Record Delivery', { exact: true }).click();
    await expect(page.getByText('No Orders')).toBeVisible();
    await pullDown(page, page.locator('app-order-list ion-content'));
    await expect(orders.first()).toBeVisible();
    await pressBackKey(page);
  };
  await openOrders();
  await execute(
    page,
    `WITH RECURSIVE numbers (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 20000)
     INSERT INTO Supplier (uuid, name, companyUuid)
     SELECT n, printf('%0100d', n), selectedCompanyUuid FROM numbers, AppSetting`,
  );
  // An unsent order keeps its contract, which must not be offered as if it were the only one.
  await execute(
    page,
    `INSERT INTO Contract (uuid, contractNumber, companyUuid) SELECT 'kept', '1042', selectedCompanyUuid FROM AppSetting`,
  );
  await execute(
    page,
    `INSERT INTO NewPurchaseOrder (uuid, contractId, companyUuid, hasBeenSent)
     SELECT 'waiting', 'kept', selectedCompanyUuid, 0 FROM AppSetting`,
  );
  const size = async () => Number((await execute(page, 'PRAGMA page_count'))[0]!['page_count']);
  const before = await size();

  await openSettings(page, 'Account');
  await settings(page).getByText('Local Storage Clean Up').dblclick(); // opens it once
  const unsent = cleaner(page).getByText('These items have not been sent to Brimley');
  await expect(unsent).toHaveCount(0);
  await cleaner(page).getByRole('switch', { name: 'Deliveries' }).first().click();
  await expect(unsent).toHaveCount(1);
  await cleaner(page).getByRole('button', { name: 'Clean Storage' }).click();
  await expect(alert(page)).toContainText('some dropdown lists initially appear empty');
  await answer(page, 'Clean');
  await expect(toast(page)).toContainText('Cleaning complete');
  expect(await size()).toBeLessThan(before * 0.75);
  await closeToast(page);
  await cleaner(page).getByRole('button', { name: 'Close' }).click();
  await expect(cleaner(page)).toHaveCount(0);
  await pressBackKey(page);
  expect(await execute(page, 'SELECT uuid FROM Contract')).toEqual([{ uuid: 'kept' }]);
  await page.locator('app-home').getByText('Contracts', { exact: true }).click();
  await expect(page.getByText('No Contracts to show')).toBeVisible();
  await pressBackKey(page);
  await openOrders();
});
