import type { Page } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, closeToast, enter, pressBackKey, pullDown, tapUntilGone, toast } from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const list = (page: Page) => page.locator('app-plant-list');
const offHire = (page: Page) => page.locator('app-off-hire');
const line = (page: Page, description: string) =>
  offHire(page).locator('app-off-hire-line').filter({ hasText: description });
const goHome = (page: Page) => page.locator('ion-back-button:visible').click();

async function openPlant(page: Page): Promise<void> {
  await page.locator('app-home').getByText('Off-Hire Plant').click();
  // A page that is still sliding in can't be pulled.
  await expect(page.locator('app-home')).toHaveClass(/ion-page-hidden/);
}

/** Empties the list first, since pulling it down with the mouse would also tap a row. */
async function refresh(page: Page): Promise<void> {
  const search = list(page).getByRole('searchbox');
  await search.fill('nothing like this');
  await expect(list(page).locator('ion-item-sliding')).toHaveCount(0);
  await pullDown(page, list(page).locator('ion-content'));
  await expect(list(page).locator('ion-refresher')).not.toHaveClass(/refresher-active/);
  await search.fill('');
}

async function sendAll(page: Page): Promise<void> {
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();
  await page.locator('app-outbox').getByRole('button', { name: 'Send All' }).click();
  await answer(page, 'Send');
  await expect(toast(page)).toContainText('All Sent Successfully');
  await goHome(page);
}

test('a user takes part of the plant off hire, sends that, and can take off the rest', async ({ page, server }) => {
  const plant = server.office.booksOf(1).plantOnHire.find(({ deliveryNumber }) => deliveryNumber === 'AH-20588')!;
  await startAs(page, 'sarah');
  await openPlant(page);
  await expect(list(page)).toContainText('No Plant Currently On Hire');
  await refresh(page);
  await list(page).getByRole('searchbox').fill('13t-02'); // the number on the machine
  await expect(list(page).locator('ion-item-sliding')).toHaveCount(1);
  await list(page).getByText('AH-20588').click();

  const save = offHire(page).getByRole('button', { name: 'Save' });
  await save.click();
  await expect(toast(page)).toContainText("You don't appear to have Off-Hired anything");
  await closeToast(page); // a toast keeps the focus until it is closed

  const digger = line(page, '13-tonne excavator');
  const quantity = digger.getByLabel('Qty Off Hiring');
  await quantity.pressSequentially('1.');
  await expect(quantity).toHaveValue(/^1\.?$/);
  await quantity.fill('1');
  await expect(quantity.locator('xpath=ancestor::ion-input')).toHaveClass(/under-delivered/);
  await expect(digger).toContainText('Date is required.');
  await digger.getByRole('button', { name: 'Hire End' }).click();
  await page.locator('mlo-date-picker-dialog').getByRole('button', { name: 'Select Today' }).click();
  await expect(digger).not.toContainText('Date is required.');
  await expect(digger).toContainText('This9'); // the first and the last day both count

  await offHire(page).getByRole('button', { name: 'Edit' }).click();
  const note = page.locator('app-plant-off-hire-note');
  await note.getByLabel('Note').fill('Left at gate 3');
  await note.getByRole('button', { name: 'Close' }).click();
  await answer(page, 'Cancel');
  await note.getByRole('button', { name: 'Save' }).click();
  await expect(offHire(page)).toContainText('Left at gate 3');
  const saveButton = await save.elementHandle();
  await offHire(page).getByRole('button', { name: 'Edit' }).click();
  await expect(note.getByLabel('Note')).toBeVisible();
  await saveButton.evaluate((button: HTMLElement) => button.click()); // as if the note had been opened while saving
  await expect(toast(page)).toContainText('Changes saved successfully');
  await expect(note).toHaveCount(0);

  await goHome(page);
  await sendAll(page);
  expect(plant).toMatchObject({ purchaseDeliveryRowVersion: 2, details: [{ itemHireStartQuantity: 1 }] });
  expect(server.office.booksOf(1).deliveries).toMatchObject([
    { _isOffHirePlant: true, deliveryNote: { note: 'Left at gate 3' }, details: [{ quantityDeliveredThis: 9 }] },
  ]);

  await openPlant(page);
  await list(page).getByText('AH-20588').click();
  await expect(offHire(page)).toContainText('This Delivery is locked');
  await expect(save).toHaveCount(0);
  await offHire(page).getByRole('button', { name: 'Why?' }).click();
  await expect(alert(page)).toContainText('you will need to refresh the list');
  await answer(page, 'Close');
  await goHome(page);

  await refresh(page);
  await list(page).getByText('AH-20588').click();
  await expect(digger).toContainText('Qty On Hiring1');
  await expect(save).toBeVisible();
});

test('leaving an off-hire asks before discarding changes', async ({ page }) => {
  await startAs(page, 'sarah');
  await openPlant(page);
  await refresh(page);
  await list(page).getByText('AH-20588').click();
  await expect(offHire(page)).toBeVisible();
  await pressBackKey(page); // without changes, it closes at once
  await list(page).getByText('AH-20588').click();

  const quantity = line(page, '13-tonne excavator').getByLabel('Qty Off Hiring');
  await quantity.fill('1');
  await offHire(page).locator('ion-back-button').click();
  await expect(alert(page)).toContainText('Do you want to discard your changes?');
  await answer(page, 'Cancel');
  await expect(quantity).toHaveValue('1');
  await pressBackKey(page);
  await answer(page, 'Discard');
  await list(page).getByText('AH-20588').click();
  await expect(quantity).toHaveValue('');
});

test('an off-hire whose reply was lost warns that it may have arrived, as it then offers the plant that is left', async ({
  page,
  server,
}) => {
  await startAs(page, 'sarah');
  await openPlant(page);
  await refresh(page);
  await list(page).getByText('AH-20588').click();
  const digger = line(page, '13-tonne excavator');
  await digger.getByLabel('Qty Off Hiring').fill('1');
  await offHire(page).getByRole('button', { name: 'Save' }).click();
  await expect(toast(page)).toContainText('Changes saved successfully');
  await goHome(page);

  server.next(Endpoint.sendDeliveryOutbox).cut('after');
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();
  await page.locator('app-outbox').getByRole('button', { name: 'Send All' }).click();
  await answer(page, 'Send');
  await page.locator('app-outbox-error').getByRole('button', { name: 'Close' }).click();
  await goHome(page);

  await openPlant(page);
  await refresh(page);
  await list(page).getByText('AH-20588').click();
  await expect(digger).toContainText('Qty On Hiring1');
  await expect(offHire(page)).toContainText('May have arrived already. Look in Brimley before you send it again.');
});

test('plant that was put on hire with a delivery is taken off hire again', async ({ page, server }) => {
  const { plantOnHire } = server.office.booksOf(1);
  const before = plantOnHire.length;
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Record Delivery', { exact: true }).click();
  const orders = page.locator('app-order-list');
  await expect(orders.getByText('No Orders')).toBeVisible();
  await pullDown(page, orders.locator('ion-content'));
  await orders.getByRole('searchbox').fill('4289');
  await orders.getByText('0000004289').click();
  await page.locator('app-delivery-header').getByLabel('Delivery Number').fill('H-1');
  await page.getByRole('tab', { name: 'Lines' }).click();
  await enter(page, 'Qty On Hiring', '2');
  await page.locator('app-delivery-lines').getByRole('button', { name: 'Save' }).click();
  await expect(toast(page)).toContainText('Changes saved successfully');
  await goHome(page);
  await sendAll(page);
  expect(plantOnHire).toHaveLength(before + 1);

  await openPlant(page);
  await refresh(page);
  await page.goto('/'); // without "animated=false", which also switches off the protection from second taps
  await openPlant(page);
  await list(page).getByText('H-1', { exact: true }).click();
  const crane = line(page, '35-tonne mobile crane');
  await crane.getByLabel('Qty Off Hiring').fill('2');
  await expect(crane.locator('ion-input.as-expected')).toHaveCount(1);
  await tapUntilGone(offHire(page).getByRole('button', { name: 'Save' }));
  await expect(list(page)).toBeVisible();
  await page.goto('/?ionic:animated=false');
  await sendAll(page);
  expect(plantOnHire).toHaveLength(before);

  await openPlant(page);
  await refresh(page);
  await expect(list(page).getByText('AH-20417')).toBeVisible();
  await expect(list(page).getByText('H-1', { exact: true })).toHaveCount(0);
});
