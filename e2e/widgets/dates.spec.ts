import type { Page } from '@playwright/test';
import { expect, test } from './examples.ts';

const field = (page: Page, title: string) => page.locator(`mlo-date-picker [aria-label^="${title}: "]`).first();
const calendar = (page: Page) => page.locator('mlo-date-picker-dialog');
const press = (page: Page, name: string | RegExp) => calendar(page).getByRole('button', { name, exact: true }).click();
const confirm = /^(OK|Select)$/;

test('the user goes to another month and picks a day', async ({ page }) => {
  await field(page, 'Order Date').click();
  await expect(calendar(page).getByRole('button', { pressed: true })).toHaveText('27');
  await press(page, 'March 2026');
  await press(page, 'Forward');
  await press(page, 'Jul');
  await press(page, '9');
  await press(page, confirm);
  await expect(field(page, 'Order Date')).toHaveText('09/07/2027');
  await expect(page.getByText('orderDate: "2027-07-08T23:00:00.000Z"')).toBeVisible();

  await field(page, 'Order Date').click();
  await press(page, '10');
  await press(page, 'Cancel');
  await expect(calendar(page)).toHaveCount(0);
  await expect(field(page, 'Order Date')).toHaveText('09/07/2027');
});

test('one tap selects today, or clears an optional date', async ({ page }) => {
  await field(page, 'Due Date').click();
  await expect(calendar(page).getByRole('button', { name: confirm })).toBeDisabled();
  await press(page, 'Select Today');
  await expect(field(page, 'Due Date')).toHaveText(new Date().toLocaleDateString('en-GB'));
  await field(page, 'Due Date').click();
  await press(page, 'Clear Selection');
  await expect(field(page, 'Due Date')).toHaveText('Choose...');
  await expect(page.getByText('dueDate: null')).toBeVisible();
});

test('choosing another day keeps the time of a meeting', async ({ page }) => {
  await field(page, 'Meeting').click();
  await press(page, '09:30');
  const wheels = page.locator('mlo-wheel-picker');
  await wheels.getByText('11', { exact: true }).first().click();
  await expect(wheels.locator('ion-picker-column').first()).toHaveJSProperty('value', 11);
  await wheels.getByRole('button', { name: 'Done' }).click();
  await press(page, '30'); // summer time begins on the 29th
  await press(page, confirm);
  await expect(field(page, 'Meeting')).toHaveText('30/03/2026 11:30');
});
