import type { Page } from '@playwright/test';
import { answer, closeToast, pressBackKey, toast } from '../actions.ts';
import { expect, test } from './examples.ts';

const field = (page: Page, title: string) => page.locator(`mlo-input [aria-label^="${title}: "]`).first();
const editor = (page: Page) => page.locator('mlo-input-dialog');
const confirm = (page: Page) => editor(page).getByRole('button', { name: /^(OK|Enter)$/ });
const lastChange = (page: Page) => page.locator('app-field-examples .changes li').first();

/** Types into an open editor, which takes the focus by itself. */
async function type(page: Page, text: string): Promise<void> {
  await expect(editor(page).locator('input, textarea')).toBeFocused();
  await page.keyboard.press('ControlOrMeta+A');
  await page.keyboard.type(text);
}

test('each type of field opens its own editor and reports the new value once', async ({ page }) => {
  for (const { title, typed, shown, told } of [
    { title: 'Unit Price', typed: '99.995', shown: '£100.00', told: 'price: 100' },
    { title: 'Discount', typed: '2.5', shown: '£2.50', told: 'discount: "2.50"' },
    { title: 'Quantity', typed: '-0.25', shown: '-0.25', told: 'quantity: -0.25' },
    { title: 'Discount Percent', typed: '20', shown: '20%', told: 'percent: 20' },
    {
      title: 'Description',
      typed: 'Sand & <gravel>',
      shown: 'Sand & <gravel>',
      told: 'description: "Sand & <gravel>"',
    },
    { title: 'E-mail', typed: 'yard@example.com', shown: 'yard@example.com', told: 'email: "yard@example.com"' },
  ]) {
    await field(page, title).click();
    await expect(editor(page).getByRole('heading')).toHaveText(title);
    await type(page, typed);
    await page.keyboard.press('Enter');
    await expect(editor(page)).toHaveCount(0);
    await expect(field(page, title)).toHaveText(shown);
    await expect(lastChange(page)).toHaveText(told);
  }
  await expect(page.locator('app-field-examples .changes li')).toHaveCount(6);

  await field(page, 'Discount').click();
  await editor(page).getByRole('button', { name: 'Clear Value' }).click();
  await expect(field(page, 'Discount')).toHaveText('£0.00');
});

test('an invalid number is rejected and can be corrected', async ({ page }) => {
  await field(page, 'Quantity').click();
  await expect(confirm(page)).toBeDisabled();
  await type(page, '1-2');
  await confirm(page).click();
  await expect(toast(page)).toContainText('Please enter a numeric value');
  await closeToast(page);

  await editor(page).locator('input').fill('3');
  await confirm(page).click();
  await expect(field(page, 'Quantity')).toHaveText('3');
});

test('a duration is chosen with a wheel picker', async ({ page }) => {
  await field(page, 'Duration').click();
  const wheels = page.locator('mlo-wheel-picker');
  await wheels.getByText('2', { exact: true }).click();
  await expect(wheels.locator('ion-picker-column').first()).toHaveJSProperty('value', 2);
  await wheels.getByRole('button', { name: 'Done' }).click();
  await expect(field(page, 'Duration')).toHaveText('02:30');

  await field(page, 'Duration').click();
  await wheels.getByRole('button', { name: 'Cancel' }).click();
  await expect(wheels).toHaveCount(0);
  await expect(field(page, 'Duration')).toHaveText('02:30');
});

test('notes take line breaks', async ({ page }) => {
  await page.getByRole('button', { name: 'Notes' }).click();
  await type(page, 'Ring the bell');
  await page.keyboard.press('Enter');
  await page.keyboard.type('twice');
  await confirm(page).click();
  await expect(page.locator('.notes')).toHaveText('Ring the bell\ntwice');
});

test('several texts are edited in one dialog, which saves all changes or none', async ({ page }) => {
  const dialog = page.locator('app-mlo-multi-input-dialog');
  const change = async (title: string, text: string) => {
    await page.getByRole('button', { name: 'Address', exact: true }).click();
    await field(page, title).click();
    await type(page, text);
    await confirm(page).click();
    await expect(field(page, title)).toHaveText(text);
  };
  await change('Address 3', 'Moira');
  await dialog.getByRole('button', { name: /^(OK|Enter)$/ }).click();
  await expect(dialog).toHaveCount(0);

  await change('Address 1', '15 Station Road');
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(dialog).toHaveCount(0);

  await page.getByRole('button', { name: 'Address', exact: true }).click();
  await expect(dialog.locator('.mlo-field')).toHaveText([
    ...['14 Station Road', 'Ashby', 'Moira', 'Enter...', 'Leicestershire', 'LE65 2AB'],
  ]);
});

test("Android's back key closes whatever a field has opened, but asks before typed text is lost", async ({ page }) => {
  const dialogs = page.locator('ion-modal, ion-popover');
  for (const name of ['Supplier:', 'Order Date:', 'Description:']) {
    await page.getByRole('button', { name }).first().click();
    await expect(dialogs).toBeVisible();
    await pressBackKey(page);
    await expect(dialogs).toHaveCount(0);
  }
  await page.getByRole('button', { name: 'Address', exact: true }).click();
  await field(page, 'Address 3').click();
  await type(page, 'Moira');
  await pressBackKey(page);
  await answer(page, 'Cancel');
  await confirm(page).click();
  await expect(field(page, 'Address 3')).toHaveText('Moira');
  await pressBackKey(page);
  await answer(page, 'Leave');
  await expect(dialogs).toHaveCount(0);
  await expect(page).toHaveURL(/\/examples/);
});
