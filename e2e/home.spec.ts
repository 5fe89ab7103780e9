import { pressBackKey } from './actions.ts';
import { execute } from './database.ts';
import { expect, goWithin, test } from './journey.ts';
import { startAs } from './sign-in.ts';

test('a new device is set up and shows a welcome message', async ({ page, server }) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/home$/);
  await expect(page.getByText('Setting up...')).toBeVisible();
  await expect(page.getByText('Welcome to Brimley for')).toBeVisible();
  await expect(page.getByAltText('Brimley')).toBeVisible();
  await expect(page.locator('app-home ion-list')).toHaveCount(0);
  await page.getByRole('button', { name: 'Get Started' }).click();
  await expect(page).toHaveURL(/\/login$/);
  expect(server.requests).toEqual([]);
});

test('an app that cannot start says what to do', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'Worker'));
  await page.goto('/');
  await expect(page.getByRole('heading', { name: 'Brimley could not start' })).toBeVisible();
  await expect(page.getByRole('link', { name: 'Try again' })).toHaveAttribute('href', '/');
});

test('injected markup cannot run scripts', async ({ browser, server }) => {
  const page = await browser.newPage({ baseURL: server.url }); // may violate the security policy
  await page.goto('/');
  await expect(page.getByText('Welcome to Brimley for')).toBeVisible();
  const reached = await page.evaluate(async () => {
    document.body.insertAdjacentHTML('beforeend', '<img src="svg/none.svg" onerror="window.name = \'reached\'" />');
    await new Promise(resolve => document.body.lastElementChild!.addEventListener('error', resolve));
    return window.name;
  });
  expect(reached).toBe('');
  await page.close();
});

test('every route shows its page', async ({ page }) => {
  await startAs(page, 'sarah');
  for (const path of [
    ...['approvals', 'company-select', 'contract-enquiry', 'contract-enquiry/list', 'contract-enquiry/summary/a'],
    ...['contracts', 'contract-select', 'diary', 'deliveries', 'deliveries/key', 'login', 'opportunities', 'outbox'],
    ...['plant', 'plant/off-hire', 'plant/off-hire-note', 'purchase-orders', 'time-sheets', 'quotes'],
    ...['settings/clean', 'list', 'summary/a', 'key', 'off-hire', 'off-hire-note', 'clean'],
    ...['deliveryHeader', 'deliveryLines', 'timeSheetHeader', 'timeSheetLines'].map(tab => `tabs/${tab}`),
    ...['purchaseOrderHeader', 'purchaseOrderLines', 'notes', 'gallery'].map(tab => `tabs/${tab}`),
  ]) {
    await goWithin(page, `/${path}`);
    const shown = page.locator('.ion-page:not(.ion-page-hidden) ion-title, app-colour-key:not(.ion-page-hidden)');
    await expect(shown.last(), path).toBeVisible();
    await expect(page).toHaveURL(`/${path}`);
  }
  for (const path of ['tasks', 'nowhere']) {
    await goWithin(page, `/${path}`); // tasks without an open document, and an unknown route
    await expect(page).toHaveURL('/home');
  }
});

test('the back key leads home after the app was reopened on another page', async ({ page }) => {
  await page.goto('/settings?ionic:animated=false');
  await expect(page.locator('ion-title', { hasText: 'Settings' })).toBeVisible();
  await pressBackKey(page);
  await expect(page.getByRole('button', { name: 'Get Started' })).toBeVisible();
});

test('reloading the page of an open document leads home', async ({ page }) => {
  await page.goto('/tabs/notes');
  await expect(page).toHaveURL(/home/);
});

test('returning to the home page keeps its scroll position and shows what has changed', async ({ page }) => {
  await startAs(page, 'sarah');
  const settings = page.locator('app-home').getByText('App Settings');
  await settings.click();
  await expect(page).toHaveURL(/settings/);
  await pressBackKey(page);
  await expect(settings).toBeInViewport();

  await settings.click();
  await expect(page).toHaveURL(/settings/);
  await execute(
    page,
    `INSERT INTO Employee (uuid, staffReference, name, accountOnHold, companyUuid)
     SELECT 'a', 'SWhitmore', 'Sarah W.', 1, selectedCompanyUuid FROM AppSetting`,
  );
  await pressBackKey(page);
  await expect(page.getByText('Your account appears to be locked.')).toBeVisible();
  await expect(page.locator('app-home ion-list-header')).toHaveText([
    'Contract Enquiry',
    'Outbound',
    'Settings and Defaults',
  ]);
});

test('the theme follows the system', async ({ page }) => {
  const ground = () => page.evaluate(() => getComputedStyle(document.body).backgroundColor);
  await page.emulateMedia({ colorScheme: 'dark' });
  await page.goto('/');
  await expect(page.getByAltText('Brimley')).toHaveAttribute('src', /dark/);
  expect(await ground()).toBe('rgb(15, 21, 19)');
  await page.emulateMedia({ colorScheme: 'light' });
  await expect(page.getByAltText('Brimley')).toHaveAttribute('src', /light/);
  expect(await ground()).toBe('rgb(255, 255, 255)');
});
