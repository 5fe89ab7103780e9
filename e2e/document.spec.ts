import type { Page } from '@playwright/test';
import { addPhoto, alert, answer, closeToast, drawPicture, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const gallery = (page: Page) => page.locator('app-gallery');
const photos = (page: Page) => gallery(page).locator('app-photo-card');
const storedPhotos = (page: Page) =>
  execute(
    page,
    `SELECT uuid, documentType, length(imageData) AS size, substr(imageData, 1, 23) AS head FROM Attachment`,
  );

/** Opens a valid order. */
async function openOrder(page: Page): Promise<void> {
  await startAs(page, 'sarah');
  await execute(
    page,
    `INSERT INTO NewPurchaseOrder (uuid, companyUuid, isNew, purchaseOrderNumber, contractId, contractNumber, variationNumber,
      supplierId, orderDate, dueDate, addressTown, hasBeenSent)
    SELECT 'order', uuid, 0, '0000000815', 'c', '1042', 0, '7', '2026-03-27', '2026-03-30', 'Leeds', 0 FROM Company WHERE id = 1`,
  );
  await execute(
    page,
    `INSERT INTO NewPurchaseOrderLine (uuid, purchaseOrderUuid, contractId, variationNumber, description, unitOfMeasure, quantity, price)
    VALUES ('sand', 'order', 'c', 0, 'Building sand', 'BAG', 1, '52.00')`,
  );
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
  await reopenOrder(page);
}

const reopenOrder = (page: Page) => page.locator('app-purchase-order-list').getByText('0000000815').click();

const tab = (page: Page, name: string) => page.getByRole('tab', { name }).click();

test('photos can be added, viewed and removed, and are stored only when the order is saved', async ({ page }) => {
  await openOrder(page);
  await tab(page, 'Photos');
  await expect(gallery(page).getByText('No images attached')).toBeVisible();
  await addPhoto(page, 'Take New Photo', 'big.jpeg', await drawPicture(page, 2400, 1800, 'image/jpeg'));
  await expect(photos(page)).toHaveCount(1);
  await addPhoto(page, 'Choose from Gallery', 'small.png', await drawPicture(page, 300, 400, 'image/png'));
  await expect(photos(page)).toHaveCount(2);
  const sizes = () =>
    photos(page)
      .locator('img')
      .evaluateAll(images =>
        images.map(image => [(image as HTMLImageElement).naturalWidth, image.getAttribute('src')?.slice(0, 22)]),
      );
  await expect.poll(sizes).toEqual([
    [1920, 'data:image/jpeg;base64'],
    [300, 'data:image/jpeg;base64'],
  ]);
  expect(await storedPhotos(page)).toEqual([]);

  const preview = page.locator('app-image-preview');
  const open = photos(page).first().getByRole('button');
  await open.evaluate((photo: HTMLElement) => [photo.click(), photo.click()]); // must open only one preview
  await preview.getByRole('button', { name: 'Zoom in' }).click();
  await expect
    .poll(() => preview.locator('.view').evaluate(view => view.scrollWidth / view.clientWidth))
    .toBeGreaterThan(4);
  await preview.getByRole('button', { name: 'Zoom out' }).click();
  await expect.poll(() => preview.locator('.view').evaluate(view => view.scrollWidth / view.clientWidth)).toBe(1);
  await preview.getByRole('button', { name: 'Close' }).click();
  await expect(preview).toHaveCount(0);

  await gallery(page).getByRole('button', { name: 'Save' }).click();
  await expect(toast(page)).toContainText('saved successfully');
  await closeToast(page);
  const stored = await storedPhotos(page);
  expect(stored).toEqual(
    [0, 1].map(() => expect.objectContaining({ documentType: 4, head: 'data:image/jpeg;base64,' })),
  );

  await reopenOrder(page);
  await tab(page, 'Photos');
  await expect.poll(sizes).toHaveLength(2);
  await photos(page).last().getByRole('button').press('Space'); // a keyboard's long press
  await expect(gallery(page).getByRole('button', { name: 'Remove (1)' })).toBeVisible();
  await photos(page).last().getByRole('button').press('Enter');
  await photos(page).first().click({ delay: 700 });
  await photos(page).last().click();
  await photos(page).first().click();
  await gallery(page).getByRole('button', { name: 'Remove (1)' }).click();
  await expect(alert(page)).toContainText('Are you sure you want to mark this image for deletion?');
  await answer(page, 'Remove');
  await expect(photos(page)).toHaveCount(1);
  expect(await storedPhotos(page)).toEqual(stored);
  await gallery(page).getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => storedPhotos(page)).toEqual([stored[0]]);
});

test('a note is written on its tab and saved with the order', async ({ page }) => {
  await openOrder(page);
  await tab(page, 'Notes');
  const notes = page.locator('app-notes');
  const save = notes.getByRole('button', { name: 'Save' });
  await expect(notes.getByText('0 / 25000')).toBeVisible();
  await expect(save).toBeDisabled();
  await notes.getByLabel('Purchase Order Note').fill('Leave by the gate\nnot in the road');
  await expect(notes.getByText('33 / 25000')).toBeVisible();
  await save.click();
  await expect
    .poll(() => execute(page, 'SELECT note FROM NewPurchaseOrder'))
    .toEqual([{ note: 'Leave by the gate\nnot in the road' }]);
});
