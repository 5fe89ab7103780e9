import type { Page } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { closeToast, pullDown, swipeBackAndLetGo, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { fillIn, startAs } from './sign-in.ts';

async function getStarted(page: Page): Promise<void> {
  await page.goto('/?ionic:animated=false');
  await page.getByRole('button', { name: 'Get Started' }).click();
}

test('a new user signs in, chooses a company, changes it, and switches the account', async ({ page, server }) => {
  await getStarted(page);
  await fillIn(page, 'sarah', 'hard-hat-1');
  await page.getByRole('radio', { name: 'Aldercote Joinery Ltd' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();

  const home = page.locator('app-home');
  await expect(home.getByText('Sarah Whitmore')).toBeVisible();
  await expect(home.getByText('Aldercote Joinery Ltd')).toBeVisible();
  await expect(home.getByText('Unavailable for this Company')).toBeVisible(); // no time sheets there

  await home.getByText('Aldercote Joinery Ltd').click();
  await page.getByRole('radio', { name: 'Aldercote Construction Ltd' }).click();
  await page.locator('app-company-select ion-back-button').click();
  await expect(home.getByText('Aldercote Construction Ltd')).toBeVisible();
  await expect(home.getByText('Create or amend time sheets')).toBeVisible();

  await page.reload();
  await home.getByText('Sarah Whitmore').click();
  await expect(page.getByText('Switch Account')).toBeVisible();
  server.next(Endpoint.registerPushToken).fail(503);
  await fillIn(page, 'tom', 'hard-hat-2');
  await expect(home.getByText('Tom Barker')).toBeVisible();
  await expect(home.getByText('Purchase Orders', { exact: true })).toBeHidden();
  const notified = () => [...server.office.devices.values()].filter(({ pushToken }) => pushToken);
  await expect.poll(() => notified().map(({ user }) => user.loginName)).toEqual(['tom']); // no longer Sarah
  expect(server.received(Endpoint.deviceActivation).map(({ channel }) => channel)).toEqual([0, 3]);
});

test('unsent documents are deleted only after confirmation and a successful sign-in', async ({ page }) => {
  await startAs(page, 'tom');
  const home = page.locator('app-home');
  await execute(
    page,
    "INSERT INTO Delivery (uuid, poNumber, companyUuid, isInOutbox) VALUES ('delivery', '1', 'a company', 1)",
  );

  await home.getByText('Tom Barker').click();
  await expect(page.getByText('You have Unsent Items')).toBeVisible();
  await page.getByRole('button', { name: 'Continue Anyway' }).click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByText('You have Unsent Items')).toBeVisible();
  await page.getByRole('button', { name: 'Continue Anyway' }).click();
  await page.getByRole('button', { name: 'Switch' }).click();

  await fillIn(page, 'sarah', 'hard-hat');
  await expect(page.getByText('Login Failed')).toBeVisible();
  expect(await execute(page, 'SELECT uuid FROM Delivery')).toHaveLength(1);
  await closeToast(page);
  await fillIn(page, 'sarah', 'hard-hat-1');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(home.getByText('Sarah Whitmore')).toBeVisible();
  expect(await execute(page, 'SELECT uuid FROM Delivery')).toEqual([]);
});

test('a user who signs in again keeps the company, and the menu if the connection breaks', async ({
  page,
  context,
  server,
}) => {
  await startAs(page, 'sarah');
  const home = page.locator('app-home');
  await home.getByText('Aldercote Construction Ltd').click();
  await page.getByRole('radio', { name: 'Aldercote Joinery Ltd' }).click();
  await page.locator('app-company-select ion-back-button').click();
  await home.getByText('Sarah Whitmore').click();
  await fillIn(page, 'sarah', 'hard-hat-1');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(home.getByText('Aldercote Joinery Ltd')).toBeVisible();

  await home.getByText('Sarah Whitmore').click();
  server.next(Endpoint.whoAmI).cut('before');
  await fillIn(page, 'sarah', 'hard-hat-1');
  await closeToast(page);
  await context.setOffline(true);
  await page.locator('app-login ion-back-button').click();
  await expect(home.getByText('Purchase Orders', { exact: true })).toBeVisible();
});

test('a failed sign-in shows an error and can be retried', async ({ page, context, server }) => {
  await getStarted(page);
  await expect(page.getByLabel('Username')).toBeVisible();
  await context.setOffline(true);
  await fillIn(page, 'tom', 'hard-hat-2');
  await expect(toast(page)).toContainText("There doesn't seem to be a usable network connection.");
  await closeToast(page);
  await context.setOffline(false);

  server.next(Endpoint.deviceActivation).fail(503);
  await fillIn(page, 'tom', 'hard-hat-2');
  await expect(toast(page)).toContainText("503 - Couldn't reach Brimley.");
  await closeToast(page);
  expect(await execute(page, 'SELECT requestType FROM RelayError')).toEqual([
    { requestType: Endpoint.deviceActivation },
  ]);

  await page.getByRole('button', { name: 'Sign In' }).click(); // both fields have kept their texts
  await expect(page.locator('app-home').getByText('Tom Barker')).toBeVisible();
});

test('the user cannot leave the page while the account is being set up', async ({ page, server }) => {
  await getStarted(page);
  const gate = Promise.withResolvers<void>();
  server.next(Endpoint.whoAmI).delay(gate.promise);
  await fillIn(page, 'tom', 'hard-hat-2');
  await expect(page.getByText('Checking your permissions...')).toBeVisible();
  await page.evaluate(() => document.dispatchEvent(new CustomEvent('backbutton')));
  await page.goBack();
  await expect(page.getByText('Checking your permissions...')).toBeVisible();
  gate.resolve();
  await expect(page.locator('app-home').getByText('Tom Barker')).toBeVisible();
});

test('the home page completes a sign-in whose connection broke after the password', async ({ page, server }) => {
  server.office.users[1]!.settings.mobileEnhancedSecurity = true; // the device has a screen lock
  await getStarted(page);
  server.next(Endpoint.whoAmI).cut('during');
  await fillIn(page, 'tom', 'hard-hat-2');
  await closeToast(page);
  await page.reload(); // a phone may have closed the app meanwhile
  const home = page.locator('app-home');
  await expect(home.getByText('Off-Hire Plant')).toBeVisible();
  await page.reload();
  await expect(home.getByText('Aldercote Construction Ltd')).toBeVisible();
});

test('companies that arrive late after a broken sign-in can be chosen at once', async ({ page, server }) => {
  await getStarted(page);
  server.next(Endpoint.getCompanies).cut('during');
  await fillIn(page, 'sarah', 'hard-hat-1');
  await closeToast(page);
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.getCompanies).delay(reply.promise);
  await page.reload();
  const [home, companies] = [page.locator('app-home'), page.locator('app-company-select')];
  await home.getByText('Please choose...').click();
  await companies.locator('ion-back-button').click();
  await home.getByText('Please choose...').click();
  await expect(companies).toContainText('No Companies');
  reply.resolve();
  await expect(page.getByRole('radio')).toHaveCount(2);
  expect(server.received(Endpoint.getCompanies)).toHaveLength(2); // returning home hasn't asked for them again
});

test('a cancelled swipe back does not end the sign-in', { tag: '@ios' }, async ({ page }) => {
  await page.goto('/'); // with animations, which swiping needs
  await page.getByRole('button', { name: 'Get Started' }).click();
  const home = page.locator('app-home');
  await swipeBackAndLetGo(page, home);
  await fillIn(page, 'tom', 'hard-hat-2');
  await expect(home.getByText('Tom Barker')).toBeVisible();
});

test('a locked account stays locked until a refresh shows that the back office has unlocked it', async ({ page }) => {
  await startAs(page, 'sarah');
  await execute(
    page,
    `INSERT INTO Employee (uuid, staffReference, name, accountOnHold, companyUuid)
     SELECT 'a', 'SWhitmore', 'Sarah W.', 1, selectedCompanyUuid FROM AppSetting`,
  );
  await page.goto('/purchase-orders?ionic:animated=false');
  const home = page.locator('app-home');
  await expect(home.getByText('Your account appears to be locked.')).toBeVisible();

  await home.getByText('Aldercote Construction Ltd').click();
  await expect(page.getByRole('radio')).toHaveCount(2);
  await pullDown(page, page.locator('app-company-select ion-content'));
  await expect(page.locator('app-company-select ion-refresher')).not.toHaveClass(/refresher-active/);
  await page.locator('app-company-select ion-back-button').click();
  await expect(home.getByText('Purchase Orders', { exact: true })).toBeVisible();
  await expect(home.getByText('Your account appears to be locked.')).toBeHidden();
});

test('pulling the list of companies down updates it', async ({ page, server }) => {
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Aldercote Construction Ltd').click();
  const companies = page.locator('app-company-select').getByRole('radio');
  await expect(companies).toHaveCount(2);
  /** Retries, since a list that is still springing back ignores a pull. */
  const pullUntil = (isSeen: () => Promise<void>) =>
    expect(async () => {
      await pullDown(page, page.locator('app-company-select ion-content'));
      await isSeen();
    }).toPass({ timeout: 30_000 });

  server.next(Endpoint.getCompanies).answer({ DispatchCode: 0, statusCode: 0, companies: 'none' });
  await pullDown(page, page.locator('app-company-select ion-content'));
  await closeToast(page);
  await expect(companies).toHaveCount(2); // the invalid reply has changed nothing

  server.office.companies[0]!.companyName = 'Zeta Construction Ltd';
  await pullUntil(() => expect(companies.last()).toHaveAccessibleName('Zeta Construction Ltd', { timeout: 3_000 }));
  await expect(companies.last()).toBeChecked();

  // The back office no longer lists the company in which an order waits. Later it does again.
  await execute(
    page,
    "INSERT INTO NewPurchaseOrder (uuid, companyUuid) SELECT 'a', selectedCompanyUuid FROM AppSetting",
  );
  const home = page.locator('app-home');
  const id = server.office.users[0]!.companyIds.shift()!;
  await pullUntil(() => expect(companies).toHaveCount(1, { timeout: 3_000 }));
  await page.locator('app-company-select ion-back-button').click();
  await home.getByText('Please choose...').click();
  server.office.users[0]!.companyIds.unshift(id);
  await pullUntil(() => expect(companies).toHaveCount(2, { timeout: 3_000 }));
  await page.locator('app-company-select ion-back-button').click();
  await home.getByText('Purchase Orders', { exact: true }).click();
  await expect(page.locator('app-purchase-order-list ion-item-sliding')).toHaveCount(1);
});
