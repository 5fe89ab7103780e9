import type { Page } from '@playwright/test';
import { alert, answer, enter, toast as card } from '../actions.ts';
import { expect, test } from './examples.ts';

/** Dispatches the click, since an open overlay may cover the button. */
const open = (page: Page, name: string) =>
  page.locator('app-overlay-examples').getByText(name, { exact: true }).dispatchEvent('click');

test('a toast closes an open loader, alert and menu', async ({ page }) => {
  await open(page, 'Everything at once');
  await expect(page.locator('ion-loading, ion-alert, ion-popover')).toHaveCount(3);
  await expect(page.getByText('Remove Images')).toBeVisible();
  await open(page, 'Warning');
  await expect(card(page)).toContainText('Nothing to Send');
  await expect(page.locator('ion-loading, ion-alert, ion-popover')).toHaveCount(1);

  await page.mouse.click(10, 10);
  await page.keyboard.press('Escape');
  await expect(card(page)).toBeVisible();
  await card(page).getByText('Close').click();
  await expect(card(page)).toHaveCount(0);
});

test('an error leaves dialogs open in which the user is typing', async ({ page }) => {
  const showError = async () => {
    await open(page, 'Error');
    await expect(card(page)).toHaveCount(1);
    await card(page).getByText('Close').click();
    await expect(card(page)).toHaveCount(0);
  };
  await open(page, 'E-mail to whom');
  const question = alert(page);
  await question.getByRole('textbox').fill('yard@calder.example');
  await showError();
  await showError();
  await expect(question.getByRole('textbox')).toHaveValue('yard@calder.example');
  await question.getByRole('button', { name: 'Cancel' }).click();

  await page.getByRole('button', { name: 'Address', exact: true }).click();
  await enter(page, 'Address 3', 'Moira');
  await page.getByRole('button', { name: 'Address 4:' }).click();
  await page.getByRole('textbox', { name: 'Address 4' }).fill('Derby');
  await showError();
  await page.getByRole('textbox', { name: 'Address 4' }).press('Enter');
  await expect(page.locator('app-mlo-multi-input-dialog')).toContainText(/Moira.*Derby/);
});

test('a success toast leaves a question open that has nothing to do with it', async ({ page }) => {
  await open(page, 'Question');
  await open(page, 'Success');
  await expect(card(page)).toContainText('Saved');
  await expect(card(page)).toHaveCount(0);
  await answer(page, 'Remove');
  await expect(page.locator('output').first()).toHaveText('Answer: true');
});

test('a success toast closes by itself, and leaves later toasts open', async ({ page }) => {
  await open(page, 'Success');
  await expect(card(page)).toContainText('Saved');
  await expect(card(page)).toHaveCount(0);

  await open(page, 'Success');
  await expect(card(page)).toContainText('Saved');
  await open(page, 'Error');
  await expect(card(page)).toContainText('Server Error');
  await page.waitForTimeout(3000);
  await expect(card(page)).toContainText('Server Error');
});

test('copies the details of an error unchanged', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await open(page, 'Error');
  await card(page).getByText('Copy', { exact: true }).click();
  await expect(card(page)).toContainText('Error details copied to clipboard');
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(
    '<strong>The server said:</strong>\n<span class="fixed-width-text">Order <0000001234> is locked by J. Smith</span>',
  );
});

test('a small dialog closes only with its own button, and returns its result', async ({ page }) => {
  await page.getByText('Dialog', { exact: true }).click();
  const dialog = page.locator('app-example-dialog');
  await expect(dialog).toBeVisible();
  await page.mouse.click(10, 10);
  await page.evaluate(() => document.dispatchEvent(new CustomEvent('backbutton')));
  await expect(dialog).toBeVisible();
  await expect(page).toHaveURL(/\/examples/);
  await dialog.getByText('OK').click();
  await expect(page.getByText('Answer: 12')).toBeVisible();
  await expect(dialog).toHaveCount(0);
});
