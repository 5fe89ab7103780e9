import type { Page } from '@playwright/test';
import type { PracticeServer } from '../back-office/server.ts';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, choose, closeToast, drag, enter, pressBackKey, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const lines = (page: Page) => page.locator('app-purchase-order-lines');
const rows = (page: Page) => lines(page).locator('ion-item-sliding');
const editor = (page: Page) => page.locator('app-purchase-order-line');
const done = (page: Page) => editor(page).getByRole('button', { name: 'Done' });
const problems = (page: Page) => editor(page).locator('app-line-problems ion-label div');
/** The input fields, from the item reference to the due date. */
const fields = (page: Page) => editor(page).locator('.mlo-field');
/** The calculated amounts, down to the gross total. */
const amounts = (page: Page) => editor(page).locator('.amount');

/** Sets an estimate of 10 bags of sand at £12.50, of which 6 are left. */
function estimateSand({ office }: PracticeServer): void {
  const contract = office.booksOf(1).contracts.find(({ contractNumber }) => contractNumber === '1042')!;
  const sand = contract.variations[0]!.itemReferences.find(({ itemReference }) => itemReference === 'SAND')!;
  Object.assign(sand, { costRate: 12.5, estimatedTotalQuantity: 10, previousQty: 4 });
  Object.assign(sand, { estimatedTotalCost: 125, previousCost: 50 });
}

async function raiseOrder(page: Page, contract: string, supplier: string): Promise<void> {
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
  await page.getByRole('button', { name: 'Add a Purchase Order...' }).click();
  await choose(page, 'Contract', contract);
  await choose(page, 'Supplier', supplier);
  await page.getByRole('tab', { name: 'Lines' }).click();
}

async function addLine(page: Page): Promise<void> {
  await lines(page).getByRole('button', { name: 'Add a Line...' }).click();
  await expect(editor(page).getByRole('button', { name: 'Item Reference:' })).toBeVisible();
}

test('a line copies the values of its cost item, and recalculates after every input', async ({ page, server }) => {
  estimateSand(server);
  const vatRates = Promise.withResolvers<void>();
  server.next(Endpoint.getVatCodes).delay(vatRates.promise);
  await startAs(page, 'sarah');
  await raiseOrder(page, 'Q1042', 'Calder Aggregates Ltd');
  await addLine(page);
  await expect(problems(page)).toHaveText([/^Item Reference/, /^Unit of Measure/, /^Quantity/]);
  await expect(done(page)).toBeDisabled();

  await choose(page, 'Item Reference', 'SAND');
  vatRates.resolve(); // the cost item could be chosen before they had been downloaded
  const sand = ['SAND - Building sand, bulk bag', 'Building sand, bulk bag'];
  const today = /^\d\d\/\d\d\/\d{4}$/;
  const shows = async (figures: string[], totals: string[]) => {
    await expect(fields(page)).toHaveText([...sand, ...figures, today]);
    await expect(amounts(page)).toHaveText(totals);
  };
  await shows(['6', 'Bag', '£12.50', '£0.00', '0%', '£0.00', '1 - Standard rate'], ['£15.00', '£90.00']);
  await enter(page, 'Discount Percent', '10');
  await enter(page, 'Unit Price', '20');
  await shows(['6', 'Bag', '£20.00', '£2.00', '10%', '£12.00', '1 - Standard rate'], ['£21.60', '£129.60']);
  await enter(page, 'Total Discount', '30');
  await editor(page).getByRole('button', { name: 'Quantity:' }).click();
  const quantity = page.locator('mlo-input-dialog').getByLabel('Quantity');
  await quantity.fill('33');
  await page.locator('mlo-input-dialog').getByRole('button', { name: 'reset' }).click();
  await quantity.fill('3');
  await quantity.press('Enter');
  await enter(page, 'Discount Per Unit', '1.1');
  await shows(['3', 'Bag', '£20.00', '£1.10', '5.5%', '£3.30', '1 - Standard rate'], ['£11.34', '£68.04']);
  await choose(page, 'Unit of Measure', 'Tonne');
  await choose(page, 'VAT Rate', 'Standard rate until 2011');

  await editor(page).locator('ion-segment-button', { hasText: 'Text' }).click();
  await editor(page).getByLabel('Text').fill('Leave it by the gate');
  await editor(page).locator('ion-segment-button', { hasText: 'Totals' }).click();
  await expect(editor(page).locator('app-line-totals > *')).toHaveText([
    ...['Building sand, bulk bag', '3 TONNE @ £20.00', '£60.00', 'Less discount at 5.5%:', '- £3.30'],
    ...['Net Total:', '£56.70', 'Plus VAT at 17.5%:', '£9.92', 'Total:', '£66.62'],
  ]);
  await done(page).click();
  await expect(rows(page)).toHaveText([/Building sand, bulk bag\s*3 TONNE @ £20\.00\s*\(-5\.5%\)\s*£56\.70/]);

  await lines(page).getByRole('button', { name: 'Save' }).click();
  await answer(page, 'Continue...');
  await expect(toast(page)).toContainText('saved successfully');
  expect(
    await execute(
      page,
      'SELECT itemReference, lineText, netTotal, vatAmount, grossTotal, isNew FROM NewPurchaseOrderLine',
    ),
  ).toEqual([
    {
      ...{ itemReference: 'SAND', lineText: 'Leave it by the gate', isNew: 0 },
      ...{ netTotal: 56.7, vatAmount: 9.92, grossTotal: 66.62 },
    },
  ]);
});

test('plant is hired for a number of periods, with a discount on the line', async ({ page, server }) => {
  server.office.companies[0]!.companyParameters.useLineTotalPODiscounts = true;
  await startAs(page, 'sarah');
  await raiseOrder(page, 'Q1042', 'Airedale Plant Hire Ltd');
  await addLine(page);
  await choose(page, 'Item Reference', 'CABIN');
  const hire = editor(page).locator('fieldset', { hasText: 'Plant Hire' });
  await expect(hire).toContainText('5 Day Week');
  await enter(page, 'Hire Quantity', '2');
  await enter(page, 'Hire Period', '3');
  await enter(page, 'Discount Amount', '99');
  const vatAndDate = ['1 - Standard rate', /\d/];
  await expect(fields(page)).toHaveText([
    ...['CABIN - Welfare cabin with drying room', 'Welfare cabin with drying room'],
    ...['2', '3', '6', '5 Day Week', '£165.00', '10%', '£99.00', ...vatAndDate],
  ]);
  await expect(amounts(page)).toHaveText(['£891.00', '£178.20', '£1,069.20']);

  await choose(page, 'Item Reference', 'SKIP');
  await expect(hire).toHaveCount(0);
  await enter(page, 'Quantity', '2');
  await expect(amounts(page)).toHaveText(['£513.00', '£102.60', '£615.60']);
});

test("a subcontractor's lines have the reverse-charge VAT code until the user chooses another", async ({ page }) => {
  await startAs(page, 'sarah');
  await raiseOrder(page, 'Q1048', 'Beecroft Electrical Contractors Ltd');
  await addLine(page);
  await choose(page, 'Item Reference', 'SKIP');
  const vatRate = editor(page).getByRole('button', { name: 'VAT Rate:' });
  await expect(vatRate).toHaveText('20 - Reverse charge, standard rate');
  await vatRate.click();
  const marked = page.locator('app-mlo-select-dialog [style*="--ion-color-warning"]');
  await expect(marked).toHaveText(['Standard rate', 'Reduced rate', 'Standard rate until 2011', 'Margin scheme']);
  await page.locator('app-mlo-select-dialog').getByRole('button', { name: 'Cancel' }).click();

  await choose(page, 'VAT Rate', 'Exempt');
  await choose(page, 'Item Reference', 'BOARD');
  await expect(vatRate).toHaveText('1 - Standard rate');
});

test('a line over its estimate is rejected or accepted with a warning, depending on the company', async ({
  page,
  server,
}) => {
  estimateSand(server);
  server.office.users[0]!.settings.authorisationsEnabled = false;
  Object.assign(server.office.companies[0]!.companyParameters, {
    ...{ actualQuantityMayExceedEstimate: true, budgetExcess: 0, purchaseOrderAuthLimit: 80 },
  });
  await startAs(page, 'sarah');
  await raiseOrder(page, 'Q1042', 'Calder Aggregates Ltd');
  await addLine(page);
  await choose(page, 'Item Reference', 'SAND');
  await expect(problems(page)).toHaveText(['This Order exceeds your authorisation limit']);
  await enter(page, 'Quantity', '7');
  await expect(problems(page)).toHaveText([/^Cost Exceeds/, /^Quantity Exceeds/, /limit/]);
  await done(page).click();
  await expect(toast(page)).toContainText('Adding this Line would mean the cost exceeds the original estimate.');
  await closeToast(page);

  await enter(page, 'Unit Price', '9');
  await expect(problems(page)).toHaveText([/^Quantity Exceeds/]);
  await done(page).click();
  await expect(toast(page)).toContainText('Quantity exceeds its estimated value');
  await closeToast(page);
  await expect(rows(page)).toHaveText([/7 BAG @ £9\.00\s*£63\.00\s*Quantity Exceeds Estimate/]);
});

test('a pick list can be closed right after it has been dragged', async ({ page }) => {
  await startAs(page, 'sarah');
  await raiseOrder(page, 'Q1042', 'Calder Aggregates Ltd');
  await addLine(page);
  await editor(page).getByRole('button', { name: 'Item Reference:' }).click();
  const options = page.locator('app-mlo-select-dialog');
  await expect(options.locator('label').first()).toBeVisible();
  const { x, y } = (await options.locator('label').first().boundingBox())!;
  await page.mouse.move(x + 90, y + 10);
  await page.mouse.down();
  await page.mouse.move(x + 90, y + 60, { steps: 5 }); // not far enough to refresh it
  await page.waitForTimeout(700); // the finger pauses before it lifts
  await page.mouse.up();
  await options.getByRole('button', { name: 'Cancel' }).click();
  await expect(options).toHaveCount(0);
  await page.waitForTimeout(600); // an error in Ionic would appear only now
  await expect(toast(page)).toHaveCount(0);
});

test('only "Done" saves the changes to a line', async ({ page }) => {
  await startAs(page, 'sarah');
  await raiseOrder(page, 'Q1042', 'Calder Aggregates Ltd');
  await addLine(page);
  await pressBackKey(page); // nothing has been entered
  await expect(editor(page)).toHaveCount(0);
  await addLine(page);
  await choose(page, 'Item Reference', 'SKIP');
  await editor(page).getByRole('button', { name: 'Cancel' }).click();
  await expect(alert(page)).toContainText('This Line has not yet been saved.');
  await answer(page, 'Discard');
  await expect(lines(page).getByText('This Purchase Order has no Lines')).toBeVisible();

  await addLine(page);
  await choose(page, 'Item Reference', 'SKIP');
  await enter(page, 'Quantity', '1');
  await done(page).click();
  await rows(page).click();
  await editor(page).waitFor({ state: 'attached' });
  await pressBackKey(page); // must close the editor that is just opening, not the order
  await expect(editor(page)).toHaveCount(0);
  await rows(page).click();
  await editor(page).getByRole('button', { name: 'Cancel' }).click(); // nothing has been changed
  await expect(editor(page)).toHaveCount(0);
  await rows(page).click();
  await enter(page, 'Quantity', '2');
  await pressBackKey(page);
  await expect(alert(page)).toContainText('You have unsaved changes.');
  await answer(page, 'Cancel');
  await page.evaluate(() => history.go(-2));
  await answer(page, 'Cancel');
  await expect(editor(page).getByRole('button', { name: 'Quantity: 2' })).toBeVisible();
  await pressBackKey(page);
  await answer(page, 'Discard');
  await expect(rows(page)).toHaveText([/1 EACH @ £285\.00\s*£285\.00/]);

  await rows(page).click();
  await enter(page, 'Quantity', '2');
  await done(page).click();
  await expect(rows(page)).toHaveText([/2 EACH @ £285\.00\s*£570\.00/]);
});

test('swiping a line editor away asks before discarding changes', { tag: '@ios' }, async ({ page }) => {
  await startAs(page, 'sarah');
  await page.goto('/'); // with animations, which swiping needs
  await raiseOrder(page, 'Q1042', 'Calder Aggregates Ltd');
  const swipeDown = () => drag(page, [195, 60], [195, 700]);
  await addLine(page);
  await choose(page, 'Item Reference', 'SKIP');
  await page.waitForTimeout(700);
  await swipeDown();
  await answer(page, 'Cancel');
  await expect(done(page)).toBeInViewport();
  await swipeDown();
  await answer(page, 'Discard');
  await expect(editor(page)).toHaveCount(0);
  await expect(lines(page).getByText('This Purchase Order has no Lines')).toBeVisible();
});
