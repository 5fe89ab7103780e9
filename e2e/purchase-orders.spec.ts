import type { Page } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { ContractType, PurchaseOrderPlantDuration } from '../src/app/infrastructure/enums/orders.ts';
import { alert, answer, choose, closeToast, drag, pressBackKey, tapBoth, tapOption, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const list = (page: Page) => page.locator('app-purchase-order-list');
const header = (page: Page) => page.locator('app-purchase-order-header');
const lines = (page: Page) => page.locator('app-purchase-order-lines');

async function openList(page: Page): Promise<void> {
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
}

async function removeLine(page: Page, description: string): Promise<void> {
  await tapOption(lines(page).locator('ion-item-sliding', { hasText: description }), 'Delete');
  await answer(page, 'Remove');
  await expect(lines(page).getByText(description)).toHaveCount(0);
}

/** Stores an order with two lines on the device, and opens it. */
async function openStoredOrder(page: Page): Promise<void> {
  await startAs(page, 'sarah');
  const insert = (table: string, row: object) =>
    execute(page, `INSERT INTO ${table} (${Object.keys(row).join()}) VALUES ('${Object.values(row).join("','")}')`);
  const [company] = await execute(page, 'SELECT uuid FROM Company WHERE id = 1');
  await insert('NewPurchaseOrder', {
    ...{ uuid: 'order', companyUuid: company!['uuid'], isNew: 0, purchaseOrderNumber: '0000000815' },
    ...{ contractId: 'c', contractNumber: '1042', contractType: 1, variationNumber: 0, supplierId: '7' },
    ...{ orderDate: '2026-03-27', dueDate: '2026-03-30', addressTown: 'Leeds' },
  });
  const line = { purchaseOrderUuid: 'order', contractId: 'c', contractNumber: '1042', variationNumber: 0, isNew: 0 };
  await insert('NewPurchaseOrderLine', {
    ...{
      ...line,
      uuid: 'sand',
      itemReference: 'SAND',
      description: 'Building sand',
      unitOfMeasure: 'BAG',
      quantity: 4,
    },
    ...{ price: '52.00', discountPercent: 12.5, unitDiscount: '6.50', discount: '26.00', netTotal: '182.00' },
    ...{ vatCode: 1, vatAmount: '36.40', grossTotal: '218.40' },
  });
  await insert('NewPurchaseOrderLine', {
    ...{ ...line, uuid: 'turf', itemReference: 'TURF', description: 'Turf', unitOfMeasure: 'M2', quantity: 1250.5 },
    ...{ price: '3.85', netTotal: '4814.43', vatCode: 0, grossTotal: '4814.43' },
  });
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
  await reopenOrder(page);
}

async function reopenOrder(page: Page): Promise<void> {
  await list(page).getByText('0000000815').click();
  await expect(header(page).getByLabel('Internal Reference')).toBeVisible();
}

test('contract and supplier fill in the other fields of a new order', async ({ page, server }) => {
  const sites = Promise.withResolvers<void>();
  server.next(Endpoint.getClientSites).delay(sites.promise);
  await openList(page);
  await expect(list(page).getByText('You have no open Purchase Orders')).toBeVisible();
  await list(page).getByRole('button', { name: 'Add a Purchase Order...' }).click();
  const bar = header(page).locator('mlo-purchase-order-validation-bar');
  await expect(bar.locator('ion-label div')).toHaveText([
    'At least one Line is required',
    'Contract is required',
    'Variation is required',
    'Supplier is required',
  ]);

  // Downloaded in advance, so that lines can be entered offline.
  await expect.poll(() => server.received(Endpoint.getVatCodes)).toHaveLength(1);
  await expect.poll(() => server.received(Endpoint.getUnitsOfMeasure)).toHaveLength(1);

  await choose(page, 'Contract', 'Q1042');
  await expect(header(page).getByRole('button', { name: 'Variation: Main contract works' })).toBeVisible();
  await choose(page, 'Supplier', 'Calder Aggregates Ltd');
  sites.resolve(); // only the "Alternate Site" field waits for them
  await header(page).getByRole('switch', { name: 'Send Email?' }).click();
  await expect(header(page).getByLabel('Email Address')).toHaveValue('weighbridge@calderaggregates.example');
  await expect(bar.locator('ion-label div')).toHaveText(['At least one Line is required']);

  await header(page).locator('ion-segment-button', { hasText: 'Address' }).click();
  await expect(header(page).getByLabel('Site Reference')).toHaveValue('Abbotsmoor High');
  await expect(header(page).getByLabel('Line 1')).toHaveValue('Abbots Lane');
  await choose(page, 'Alternate Site', 'Ashdown Primary');
  await expect(header(page).getByLabel('Post Code')).toHaveValue('LS16 7RX');

  await header(page).getByRole('button', { name: 'Save' }).click();
  await expect(toast(page)).toContainText('Purchase Order Invalid');
  await closeToast(page);
  await header(page).getByRole('button', { name: 'Back' }).click();
  await expect(alert(page)).toContainText('This Purchase Order has not yet been saved.');
  await answer(page, 'Delete');
  await expect(list(page).getByText('You have no open Purchase Orders')).toBeVisible();
});

test('a list of options can be closed right after it has been pulled down', async ({ page }) => {
  await openList(page);
  await list(page).getByRole('button', { name: 'Add a Purchase Order...' }).click();
  await page.getByRole('button', { name: 'Contract:' }).click();
  const options = page.locator('app-mlo-select-dialog');
  await expect(options.locator('label').first()).toBeVisible();
  const { x, y } = (await options.locator('ion-content').boundingBox())!;
  await drag(page, [x + 100, y + 20], [x + 100, y + 120]); // too short to refresh it: it springs back slowly
  await options.getByRole('button', { name: 'Cancel' }).dispatchEvent('click');
  await expect(options).toHaveCount(0);
  await choose(page, 'Contract', 'Q1042');
  await expect(header(page).getByRole('button', { name: 'Variation: Main contract works' })).toBeVisible();
  await expect(page.locator('app-toast')).toHaveCount(0);
});

test('a stored order is opened, changed, saved and finally deleted', async ({ page }) => {
  await openStoredOrder(page);
  await page.getByRole('tab', { name: 'Lines' }).click();
  await expect(lines(page).locator('ion-list ion-item')).toHaveText([
    /Building sand\s*4 BAG @ £52\.00\s*\(-12\.5%\)\s*£182\.00/,
    /Turf\s*1,250\.5 M2 @ £3\.85\s*£4,814\.43/,
  ]);
  await lines(page).locator('ion-segment-button', { hasText: 'Summary' }).click();
  await expect(lines(page).locator('mlo-purchase-order-summary .gross')).toHaveText([
    'Total (incl. VAT):',
    '£5,032.83',
  ]);

  // A deleted line comes back when the changes are discarded.
  await lines(page).locator('ion-segment-button', { hasText: 'Lines' }).click();
  await removeLine(page, 'Turf');
  await lines(page).getByRole('button', { name: 'Back' }).click();
  await expect(alert(page)).toContainText('Do you want to discard your changes?');
  await answer(page, 'Discard');
  await reopenOrder(page);
  await page.getByRole('tab', { name: 'Lines' }).click();
  await expect(lines(page).getByText('Turf')).toBeVisible();

  await removeLine(page, 'Turf');
  await page.getByRole('tab', { name: 'P/Order' }).click();
  await header(page).getByLabel('Internal Reference').fill('Gate 4');
  const button = (name: string) => header(page).getByRole('button', { name });
  await tapBoth(button('Save'), button('Supplier:'));
  await expect(toast(page)).toContainText('Purchase Order 0000000815 saved successfully');
  await expect(list(page)).toBeVisible();
  await expect(page.locator('app-mlo-select-dialog')).toHaveCount(0); // saving has closed the open list
  expect(await execute(page, 'SELECT internalReference, isDirty FROM NewPurchaseOrder')).toEqual([
    { internalReference: 'Gate 4', isDirty: 0 },
  ]);
  expect(await execute(page, 'SELECT uuid, isDeleted FROM NewPurchaseOrderLine ORDER BY uuid')).toEqual([
    { uuid: 'sand', isDeleted: 0 },
    { uuid: 'turf', isDeleted: 1 },
  ]);

  await expect(toast(page)).toHaveCount(0);
  await tapOption(list(page).locator('ion-item-sliding'), 'Delete');
  await answer(page, 'Delete');
  await expect(toast(page)).toContainText('Purchase Order deleted successfully');
  await expect(list(page).getByText('You have no open Purchase Orders')).toBeVisible();
  expect(await execute(page, 'SELECT uuid FROM NewPurchaseOrderLine')).toEqual([]);
});

test('leaving an order asks before discarding changes', async ({ page }) => {
  await openStoredOrder(page);
  await pressBackKey(page); // without changes, it closes at once
  await reopenOrder(page);

  await header(page).getByLabel('Internal Reference').fill('Gate 4');
  await pressBackKey(page);
  await expect(alert(page)).toContainText('Do you want to discard your changes?');
  await pressBackKey(page); // the question stays
  await answer(page, 'Cancel');
  await page.evaluate(() => history.back());
  await answer(page, 'Cancel');
  await expect(header(page).getByLabel('Internal Reference')).toHaveValue('Gate 4');
  await pressBackKey(page);
  await answer(page, 'Discard');
  await reopenOrder(page);
  await expect(header(page).getByLabel('Internal Reference')).toHaveValue('');
});

test('lists, calendars, tabs and the options of a row work with the keyboard alone', async ({ page }) => {
  await openStoredOrder(page);
  for (const [field, dialog] of [
    ['Supplier', 'app-mlo-select-dialog'],
    ['Due Date', 'mlo-date-picker-dialog'],
  ] as const) {
    const button = header(page).getByRole('button', { name: `${field}:` });
    await expect(button).toBeEnabled(); // unlike a click, a key press doesn't wait until the options have been loaded
    await button.press('Enter');
    await expect(page.locator(`:is(ion-modal, ion-popover):has(${dialog})`)).toBeFocused();
    await page.keyboard.press('Escape');
    await expect(page.locator(dialog)).toHaveCount(0);
    await expect(button).toBeFocused();
  }
  await page.getByRole('tab', { name: 'Lines' }).press('Enter');
  await lines(page).getByRole('button', { name: 'Turf' }).press('ArrowLeft'); // like swiping the row
  await expect(lines(page).getByRole('button', { name: 'Delete' })).toBeFocused();
  await page.keyboard.press('Enter');
  await answer(page, 'Remove');
  await expect(lines(page).getByText('Turf')).toHaveCount(0);
});

test('a swipe from the edge leaves an order only while nothing has changed', { tag: '@ios' }, async ({ page }) => {
  await openStoredOrder(page);
  await page.goto('/'); // with animations, which swiping needs
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
  await reopenOrder(page);
  await page.waitForTimeout(700);
  await drag(page, [5, 400], [350, 400]);
  await expect(header(page)).toHaveCount(0);

  await reopenOrder(page);
  await page.waitForTimeout(700);
  await header(page).getByLabel('Internal Reference').fill('Gate 4');
  await drag(page, [5, 400], [350, 400]);
  await page.waitForTimeout(700);
  await expect(header(page).getByLabel('Internal Reference')).toBeInViewport();
  await header(page).getByRole('button', { name: 'Back' }).click();
  await answer(page, 'Discard');
  await expect(header(page)).toHaveCount(0);
});

test('a number that users may change is reserved in advance, and released when the order is deleted', async ({
  page,
  context,
  server,
}) => {
  server.office.companies[0]!.companyParameters.amendPurchaseOrderNumbers = true;
  await openList(page);
  const add = list(page).getByRole('button', { name: 'Add a Purchase Order...' });
  await add.waitFor(); // the browser has to load the page's code before going offline

  await context.setOffline(true);
  await add.click();
  await answer(page, 'Continue');
  await expect(toast(page)).toContainText('We were unable to get the next Purchase Order number.');
  await closeToast(page);
  await context.setOffline(false);
  await expect(list(page)).toBeVisible();

  await add.click();
  await answer(page, 'Continue');
  const number = header(page).getByLabel('P/O Number');
  const reserved = await number.inputValue();
  expect(reserved).toMatch(/^0\d{9}$/);
  await header(page).getByRole('button', { name: 'Back' }).click();
  await expect(alert(page)).toContainText("We'll attempt to release the P/O Number first");
  await answer(page, 'Delete');
  await expect(toast(page)).toContainText('Purchase Order Number released');
  expect(server.received(Endpoint.releasePurchaseOrderNumber).map(({ body }) => body['poNumber'])).toEqual([reserved]);
  await expect(toast(page)).toHaveCount(0);

  // The next order gets the same number. A number that the user typed is not released.
  await add.click();
  await answer(page, 'Continue');
  await expect(number).toHaveValue(reserved);
  await number.fill('77');
  await pressBackKey(page); // the field has not been left yet
  await expect(alert(page)).not.toContainText('release');
  await answer(page, 'Delete');
  await expect(list(page)).toBeVisible();
});

test('an order gets its number from the back office on saving, and is not saved without one', async ({
  page,
  context,
}) => {
  await openStoredOrder(page);
  await execute(page, "UPDATE NewPurchaseOrder SET purchaseOrderNumber = ''");
  await pressBackKey(page);
  await list(page).getByText('(no P/O number)').click();
  await header(page).getByLabel('Internal Reference').fill('Gate 4');
  const stored = () => execute(page, 'SELECT purchaseOrderNumber, internalReference FROM NewPurchaseOrder');
  const save = header(page).getByRole('button', { name: 'Save' });

  await context.setOffline(true);
  await save.click();
  await answer(page, 'Continue...');
  await expect(toast(page)).toContainText('We were unable to get the next Purchase Order number.');
  await closeToast(page);
  expect(await stored()).toEqual([{ purchaseOrderNumber: '', internalReference: null }]);

  await context.setOffline(false);
  await save.click();
  await answer(page, 'Continue...');
  await expect(toast(page)).toContainText(/Purchase Order \d{10} saved successfully/);
  await expect(list(page)).toBeVisible();
  expect(await stored()).toEqual([
    { purchaseOrderNumber: expect.stringMatching(/^\d{10}$/), internalReference: 'Gate 4' },
  ]);
});

test("an order's latest version replaces local changes without duplicating lines", async ({ page, server }) => {
  const line = {
    ...{ id: 70, itemDueDate: '2026-04-01', contractNumber: '1042', voNumber: 0, itemRef: 'SAND', units: 'BAG' },
    ...{ description: 'Building sand', quantityOrdered: 5, itemCostRate: 52, itemVatTotal: 52, itemLineType: 'M' },
    ...{ itemDiscountPercentage: 0, itemDiscountTotal: 0, itemPurchaseVatCode: 1, text: '', rowVersion: 2 },
    ...{ itemPlantDuration: PurchaseOrderPlantDuration.notDuration, plantHireQuantity: 0 },
    contractType: ContractType.quoted,
  };
  server.office.booksOf(1).purchaseOrders.push({
    ...{ id: 9, poNumber: '0000000815', poDate: '2026-03-27', headerDueDate: '2026-04-01', supplierRef: 'CALDERAG' },
    ...{ siteReference: '', siteAddress1: '', siteAddress2: '', siteTown: '', siteCounty: '', sitePostcode: '' },
    ...{ internalRef: 'From the office', emailAddress: '', documentChecked: true, note: '', rowVersion: 2 },
    contractType: ContractType.quoted,
    details: [line],
  });
  await openStoredOrder(page);
  await execute(page, 'UPDATE NewPurchaseOrder SET serverId = 9, rowVersion = 1');
  await execute(page, "UPDATE NewPurchaseOrderLine SET serverId = CASE uuid WHEN 'sand' THEN 70 ELSE 71 END");
  await pressBackKey(page);

  await expect(list(page).getByText('Get Latest')).toBeAttached();
  await tapOption(list(page).locator('ion-item-sliding'), 'Get Latest', 'start');
  await answer(page, 'Download');
  await expect(toast(page)).toContainText('You can now re-apply your edits');
  expect(
    await execute(page, 'SELECT uuid, quantity, netTotal, vatAmount, grossTotal FROM NewPurchaseOrderLine'),
  ).toEqual([{ uuid: 'sand', quantity: 5, netTotal: 260, vatAmount: 52, grossTotal: 312 }]);
});
