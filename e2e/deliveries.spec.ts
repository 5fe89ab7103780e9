import type { Page } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import {
  addPhoto,
  alert,
  answer,
  closeToast,
  drawPicture,
  enter,
  pressBackKey,
  pullDown,
  swipeOpen,
  tapBoth,
  tapOption,
  toast,
} from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const list = (page: Page) => page.locator('app-order-list');
const orders = (page: Page) => list(page).locator('app-order-row');
const order = (page: Page, number: string) => orders(page).filter({ hasText: number });
const header = (page: Page) => page.locator('app-delivery-header');
const lines = (page: Page) => page.locator('app-delivery-lines');
const line = (page: Page, description: string) => lines(page).locator('app-delivery-line', { hasText: description });
const outboxRows = (page: Page) => page.locator('app-outbox ion-item-sliding');
const tab = (page: Page, name: string) => page.getByRole('tab', { name }).click();
const problems = (page: Page) => page.locator('mlo-problem-bar:visible ion-label div');

async function openList(page: Page): Promise<void> {
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Record Delivery', { exact: true }).click();
  await expect(list(page).getByText('No Orders')).toBeVisible();
  await pullDown(page, list(page).locator('ion-content'));
  await expect(orders(page).first()).toBeVisible();
}

/** Empties the list first, since pulling it down with the mouse would also tap a row. */
async function refreshList(page: Page): Promise<void> {
  await list(page).getByRole('searchbox').fill('nothing like this');
  await expect(list(page).getByText('No Orders found')).toBeVisible();
  await pullDown(page, list(page).locator('ion-content'));
  await expect(list(page).locator('ion-refresher')).not.toHaveClass(/refresher-active/);
}

async function openOutbox(page: Page): Promise<void> {
  await list(page).getByRole('button', { name: 'back' }).click();
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();
}

test('a delivery is recorded offline, sent later, and updates its order', async ({ page, context, server }) => {
  await openList(page);
  await list(page).getByRole('searchbox').fill('plinth');
  await expect(orders(page)).toHaveCount(1);
  await order(page, '0000004279').click();
  await expect(header(page).getByText('Abbotsmoor High')).toBeVisible();
  await header(page).getByLabel('Delivery Number').fill('DN-778');

  await tab(page, 'Lines');
  await expect(problems(page)).toHaveText(['At least one This field must have a value']);
  await lines(page).locator('ion-select').click();
  await page.locator('ion-action-sheet').getByText('Quantity Outstanding').click();
  const blocks = line(page, 'Dense concrete blocks').getByLabel('This');
  await expect(blocks).toHaveValue('80');
  await expect(lines(page).locator('.as-expected')).toHaveCount(2);
  // Typing must replace the old value, even after an impatient second tap in front of it.
  const { x, y } = (await blocks.boundingBox())!;
  await page.mouse.move(x + 10, y + 20);
  await Promise.all([page.mouse.down(), page.mouse.up(), page.mouse.down(), page.mouse.up()]);
  await page.keyboard.type('60.5');
  await expect(blocks).toHaveValue('60.5');
  await expect(lines(page).locator('.under-delivered')).toHaveCount(1);
  await expect(problems(page)).toHaveCount(0);

  await tab(page, 'Notes');
  await page.locator('app-notes').getByRole('textbox').fill('Two pallets left on the kerb');
  await tab(page, 'Photos');
  await addPhoto(page, 'Take New Photo', 'note.jpeg', await drawPicture(page, 300, 400, 'image/jpeg'));
  await page.locator('app-gallery app-photo-card').waitFor();
  await context.setOffline(true); // no signal on site
  const button = (name: string) => page.locator('app-gallery').getByRole('button', { name });
  await tapBoth(button('Save'), button('Back')); // "Back" must wait until the photo has been saved
  await expect(toast(page)).toContainText('Changes saved successfully');
  await expect(toast(page)).toHaveCount(0);

  await context.setOffline(false);
  await openOutbox(page);
  await expect(outboxRows(page)).toHaveText([/DN-778.*PENNBLOC/]);
  await tapOption(outboxRows(page), 'Send');
  await expect(toast(page)).toContainText('Delivery sent successfully');
  const [delivery] = server.office.booksOf(1).deliveries;
  expect(delivery).toMatchObject({
    ...{ poNumber: '0000004279', deliveryNumber: 'DN-778', deliveryDate: new Date().toLocaleDateString('sv') },
    ...{ siteReference: 'Abbotsmoor High', deliveryNote: { note: 'Two pallets left on the kerb' } },
    details: [{ quantityDeliveredThis: 60.5 }, { quantityDeliveredThis: 8 }],
  });
  expect(server.received(Endpoint.sendDeliveryOutbox)[0]!.body['photoData']).toMatchObject([
    { targetFileName: 'DN-778', documentPosition: 0 },
  ]);
  const delivered = server.office.booksOf(1).purchaseOrders.find(({ poNumber }) => poNumber === '0000004279')!;
  expect(delivered.details.map(({ quantityDelivered }) => quantityDelivered)).toEqual([100.5, 8]);

  // The device shows the same quantities before and after the next download.
  await page.locator('app-outbox').getByRole('button', { name: 'back' }).click();
  await page.locator('app-home').getByText('Record Delivery', { exact: true }).click();
  for (const isDownloaded of [false, true]) {
    if (isDownloaded) await refreshList(page);
    await list(page).getByRole('searchbox').fill('');
    await tapOption(order(page, '0000004279').locator('ion-item-sliding'), 'Items');
    await expect(page.locator('app-order-items dl')).toHaveText([
      /Ordered\s*120\s*Delivered\s*100\.5\s*Outstanding\s*19\.5/,
      /Ordered\s*8\s*Delivered\s*8\s*Outstanding\s*0/,
    ]);
    await page.locator('app-order-items').getByRole('button', { name: 'Close' }).click();
    await expect(page.locator('app-order-items')).toHaveCount(0);
  }
});

test('plant is put on hire from today, and a sent delivery is read-only', async ({ page, server }) => {
  await openList(page);
  await list(page).getByRole('searchbox').fill('4289');
  await order(page, '0000004289').click();
  await header(page).getByLabel('Delivery Number').fill('H-1');
  await tab(page, 'Lines');
  const crane = line(page, '35-tonne mobile crane');
  await enter(page, 'Qty On Hiring', '2');
  const today = new Date().toLocaleDateString('en-GB');
  await expect(crane.getByRole('button', { name: `Hire Start: ${today}` })).toBeVisible();
  await expect(crane.locator('.quantities')).toHaveText(/Ordered\s*1\s*Hired\s*0\s*This\s*2/);
  await crane.getByLabel('Reference').fill('Lift 1');
  await lines(page).getByRole('button', { name: 'Save' }).click();
  await expect(toast(page)).toContainText('Changes saved successfully');
  await expect(toast(page)).toHaveCount(0);

  await openOutbox(page);
  await tapOption(outboxRows(page), 'Send');
  await expect(toast(page)).toContainText('Delivery sent successfully');
  expect(server.office.booksOf(1).plantOnHire.at(-1)).toMatchObject({
    deliveryNumber: 'H-1',
    details: [{ itemRef: 'CRANE', itemHireStartQuantity: 2, itemHireStartReference: 'Lift 1' }],
  });

  await expect(toast(page)).toHaveCount(0);
  await page.locator('app-outbox ion-segment-button', { hasText: 'Sent Items' }).click();
  await outboxRows(page).locator('ion-item').click();
  await expect(header(page).getByLabel('Delivery Number')).toBeDisabled();
  await tab(page, 'Lines');
  await expect(crane).toContainText('Lift 1');
  await expect(crane.getByLabel('Reference')).toHaveCount(0);
  await lines(page).getByRole('button', { name: 'Why?' }).click();
  await expect(alert(page)).toContainText('This Delivery has already been sent to Brimley');
  await answer(page, 'Close');
  await lines(page).getByRole('button', { name: 'Back' }).click();
  await expect(outboxRows(page)).toHaveCount(1);
});

test('an incomplete delivery cannot be saved, and leaving it asks before discarding changes', async ({ page }) => {
  await openList(page);
  const save = () => header(page).getByRole('button', { name: 'Save' }).click();
  await order(page, '0000004279').click();
  await header(page).getByLabel('Delivery Number').fill('  ');
  await expect(problems(page)).toHaveText(['Delivery Number is required']);
  await save();
  await expect(toast(page)).toContainText('Delivery Number is a required field.');
  await closeToast(page);
  await header(page).getByLabel('Delivery Number').fill('DN-1');
  await save();
  await expect(toast(page)).toContainText('Please check all tabs for errors.');
  await closeToast(page);

  await pressBackKey(page);
  await expect(alert(page)).toContainText('Do you want to discard your changes?');
  await answer(page, 'Cancel');
  await expect(header(page).getByLabel('Delivery Number')).toHaveValue('DN-1');
  await header(page).getByRole('button', { name: 'Back' }).click();
  await answer(page, 'Discard');
  await order(page, '0000004279').click();
  await expect(header(page).getByLabel('Delivery Number')).toHaveValue('');
});

test('a failed download leaves the list unchanged, and markup in names is shown as text', async ({ page, server }) => {
  server.office.booksOf(1).suppliers.find(({ accountReference }) => accountReference === 'PENNBLOC')!.name =
    '<img src=x onerror=alert(1)> & Sons';
  await openList(page);
  await swipeOpen(orders(page).first().locator('ion-item-sliding'));
  await list(page).getByRole('searchbox').fill('& sons');
  await expect(orders(page).first()).toContainText('<img src=x onerror=alert(1)> & Sons');
  await expect(list(page).locator('.item-sliding-active-slide')).toHaveCount(0); // no other order reuses the open row
  await expect(orders(page).first().locator('mark')).toHaveText('& Sons');

  server.next(Endpoint.getPurchaseOrders).cut('during');
  await refreshList(page);
  await expect(toast(page)).toContainText('Communication Error');
  await closeToast(page);
  await expect(list(page)).toContainText('Last Sync: Just now');
  await list(page).getByRole('searchbox').fill('');

  await list(page).locator('ion-select').click();
  await page.locator('ion-action-sheet').getByText('For Invoice').click();
  await expect(orders(page).getByText('For Invoice')).toHaveCount(4);
  await tapOption(orders(page).first().locator('ion-item-sliding'), 'Address');
  await expect(alert(page)).toContainText('Site Address');
  await answer(page, 'Close');
});
