import type { Page } from '@playwright/test';
import { alert, answer, pullDown } from '../actions.ts';
import { expect, test } from './examples.ts';

const field = (page: Page, title: string) => page.locator(`mlo-select [aria-label^="${title}: "]`).first();
const list = (page: Page) => page.locator('app-mlo-select-dialog');
const confirm = (page: Page) => list(page).getByRole('button', { name: /^(OK|Select)$/ });

test('the user searches a long list and chooses an option', async ({ page }) => {
  await field(page, 'Supplier').click();
  await expect(list(page).locator('label').first()).not.toBeInViewport(); // scrolled to the selected option
  await expect(list(page).getByRole('radio', { checked: true })).toBeInViewport();
  await list(page).getByRole('searchbox').fill('sup00015');
  await expect(list(page).locator('label')).toHaveCount(1);
  await expect(list(page).locator('mark', { hasText: 'SUP00015' })).toBeVisible();
  await list(page).getByText('Greaves Plant Hire').click();
  await confirm(page).click();
  await expect(field(page, 'Supplier')).toHaveText('Greaves Plant Hire');
  await expect(page.getByText('Value 15, 1 changes')).toBeVisible();

  // Choosing the same option again, or cancelling, is no change.
  await field(page, 'Supplier').click();
  await confirm(page).click();
  await field(page, 'Supplier').click();
  await list(page).getByRole('button', { name: 'Cancel' }).click();
  await expect(list(page)).toHaveCount(0);
  await expect(page.getByText('Value 15, 1 changes')).toBeVisible();

  await field(page, 'Supplier').click();
  await list(page).getByRole('button', { name: 'Clear Selection' }).click();
  await expect(field(page, 'Supplier')).toHaveText('Choose...');
  await expect(page.getByText('Value none, 2 changes')).toBeVisible();
});

test('a list loads more options while scrolling, and a search scrolls back to the top', async ({ page }) => {
  await field(page, 'Supplier').click();
  const rows = list(page).locator('label');
  await expect(rows).toHaveCount(50);
  await rows.last().scrollIntoViewIfNeeded();
  await expect(rows).toHaveCount(100);
  await rows.last().scrollIntoViewIfNeeded();
  await expect(rows).toHaveCount(120);
  await list(page).getByRole('searchbox').fill('s');
  await expect(rows).toHaveCount(50);
  await expect(rows.first()).toBeInViewport({ ratio: 1 });
});

test('pulling a list down replaces its options with new ones', async ({ page }) => {
  await field(page, 'VAT Rate').click();
  await expect(list(page).getByText('Standard')).toBeVisible();
  await pullDown(page, list(page).locator('ion-content'));
  await expect(list(page).getByText('Downloaded')).toBeVisible();
  await expect(list(page)).toHaveCount(1);
});

test('a disabled option is rejected with the reason', async ({ page }) => {
  await field(page, 'Employee').click();
  await list(page).getByText('Tom Okafor').click();
  await confirm(page).click();
  await expect(alert(page)).toContainText(/Invalid Selection.*The selected account is on hold./);
  await answer(page, 'Close');
  await expect(list(page).getByRole('radio', { checked: true })).toHaveAccessibleName(/Tom Okafor/);
  await list(page).getByText('Dai Evans').click();
  await confirm(page).click();
  await expect(field(page, 'Employee')).toHaveText('Dai Evans');
});

test('a protected field asks for confirmation, and a disabled one explains why', async ({ page }) => {
  await field(page, 'Contract').click();
  await answer(page, 'Cancel');
  await expect(list(page)).toHaveCount(0);
  await field(page, 'Contract').click();
  await answer(page, 'Continue');
  await list(page).getByRole('button', { name: 'Cancel' }).click();
  await expect(list(page)).toHaveCount(0);

  await field(page, 'Site').click({ force: true });
  await expect(page.getByText('Choose a Contract first')).toBeVisible();
});
