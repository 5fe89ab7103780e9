import type { Locator, Page } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, choose, closeToast, pressBackKey, toast } from './actions.ts';
import { expect, goWithin, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const start = (page: Page) => page.locator('app-enquiry-selector');
const list = (page: Page) => page.locator('app-contracts-list');
const rows = (page: Page) => list(page).locator('ion-content ion-item');
const summary = (page: Page) => page.locator('app-summary');
const contracts = (page: Page) => start(page).locator('ion-item', { hasText: 'available' });
const filter = (page: Page) => page.getByRole('button', { name: 'Filter', exact: true });
const section = (page: Page, name: string) => summary(page).locator('ion-segment-button', { hasText: name });

/** Opens the search form and waits until it has stopped moving, because taps could miss its fields until then. */
async function openFilter(page: Page): Promise<void> {
  await filter(page).click();
  await page.getByRole('button', { name: 'Search', exact: true }).click({ trial: true });
}

async function download(page: Page): Promise<void> {
  await startAs(page, 'sarah');
  await page.locator('app-home ion-item', { hasText: 'Contract Enquiry' }).click();
  await expect(start(page)).toContainText('Last Refreshed: (unknown)');
  await expect(contracts(page)).toHaveClass(/item-disabled/);
  await start(page).getByText('Download from Brimley').dblclick();
  await expect(start(page)).toContainText('Last Refreshed: Just now');
}

/** Counts the pixels of a chart in each of these colours. */
function pointsIn(chart: Locator, ...colours: string[]): Promise<number[]> {
  return chart.evaluate((canvas: HTMLCanvasElement, colours) => {
    const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
    const counts = new Map<string, number>();
    for (let i = 0; i < data.length; i += 4) {
      const colour = `${data[i]}, ${data[i + 1]}, ${data[i + 2]}`;
      counts.set(colour, (counts.get(colour) ?? 0) + 1);
    }
    return colours.map(colour => counts.get(colour) ?? 0);
  }, colours);
}

test('downloads the contracts and filters them', async ({ page, server }) => {
  const books = server.office.booksOf(1).contractEnquiries;
  books[0]!.clientName = '<img src="x" onerror="document.body.remove()">';
  await download(page);
  expect(server.received(Endpoint.getContractEnquiry)).toMatchObject([{ body: { companyId: 1 } }]);
  await expect(contracts(page)).toContainText(`${books.length} available`);

  await contracts(page).click();
  await expect(rows(page).first()).toContainText(books[0]!.clientName);
  await expect(rows(page).filter({ hasText: 'Q1049' }).locator('.loss')).toHaveText(/^-£[\d,]+\.\d\d$/);

  await openFilter(page);
  await choose(page, 'Contract Status', 'Complete');
  await page.getByLabel('Client Name').fill('FOUNDRY');
  await expect(rows(page).first()).toContainText('Q1042'); // the filter has not been applied yet
  await page.getByLabel('Client Name').press('Enter');
  await expect(filter(page)).toHaveAttribute('aria-expanded', 'false');
  await expect(rows(page)).toHaveCount(1);
  await expect(rows(page)).toContainText('Q1047');

  await openFilter(page);
  await choose(page, 'Match Mode', 'Or');
  await page.getByRole('button', { name: 'About Match Mode' }).click();
  await expect(alert(page)).toContainText('when it matches any of the criteria entered.');
  await answer(page, 'Got it!');
  await rows(page).click();
  await expect(summary(page)).toContainText('FOUNDRY (Foundry Square Estates Ltd)');
  await pressBackKey(page);
  await expect(rows(page).nth(3)).toBeVisible(); // also lists completed contracts of other clients
  await expect(rows(page).first()).toContainText('Q1047'); // matches of the first criterion, the client, come first

  await page.getByLabel('Client Name').fill('nobody');
  await choose(page, 'Match Mode', 'And');
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  await expect(list(page)).toContainText('No matching Contracts');
  await openFilter(page);
  await page.getByRole('button', { name: 'Clear Filters' }).click();
  await expect(rows(page).first()).toContainText('Q1042');
});

test('shows costs, margin and revenue of a contract, in portrait and landscape', async ({ page, server }) => {
  const contract = server.office
    .booksOf(1)
    .contractEnquiries.find(({ contractTypeLetterAndNumber: name }) => name === 'Q1049')!;
  Object.assign(contract, {
    ...{ estimatedCostTotal: 1000, actualCostPriceTotal: 1300, totalRevenueNetValue: 1040, estimatedRevenueTotal: 900 },
    ...{ mainContractorDiscountPercentage: 0, totalRevenueGrossValue: 1_234_567, salesLedgerAllocations: null },
  });
  await download(page);
  await contracts(page).click();
  await rows(page).filter({ hasText: 'Q1049' }).click();
  await expect(summary(page).locator('dd.danger').last()).toHaveText('£1,300');
  const charts = summary(page).locator('canvas');
  await expect(charts.last()).toHaveAccessibleName('130% Spent, 0% Unspent');
  const [spent, unspent] = await pointsIn(charts.last(), '0, 117, 92', '221, 221, 221');
  expect(spent).toBeGreaterThan(5000);
  expect(unspent).toBeLessThan(200); // only in the legend

  await section(page, 'Margin').click();
  await expect(summary(page)).toContainText('Current Margin-£260');
  await expect(summary(page)).toContainText('Current Margin %-25%');
  await expect(summary(page).locator('.margin.danger')).toHaveText('Estimated Margin-£100Estimated Margin %-11.11%');
  const purple = () => pointsIn(charts.first(), '118, 21, 82', '196, 94, 154');
  expect((await purple())[0]).toBeGreaterThan(5000);
  await page.emulateMedia({ colorScheme: 'dark' });
  await expect.poll(async () => (await purple())[1]).toBeGreaterThan(5000);

  await section(page, 'Revenue').click();
  const invoiced = summary(page).locator('app-contract-enquiry-revenue-row', { hasText: 'Invoiced' }).first();
  await expect(invoiced).toContainText('Gross');
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(invoiced).not.toContainText('Gross');
  await expect(summary(page).locator('.columns')).toHaveText('GrossDiscountRetentionNet');
  await invoiced.getByRole('button', { name: 'Gross' }).click();
  await expect(alert(page)).toContainText(/Invoiced\s*Gross\s*£1,234,567/);
  await answer(page, 'Close');
  const received = summary(page).getByText('Money Received').locator('..');
  await expect(received.getByRole('button')).toHaveText(Array<string>(4).fill('(none)'));

  await charts.last().scrollIntoViewIfNeeded();
  await section(page, 'Costs').click();
  await expect(summary(page).getByRole('heading')).toBeInViewport();
});

test('shows the result of a download that was started on an earlier visit', async ({ page, server }) => {
  await download(page);
  const { contractEnquiries } = server.office.booksOf(1);
  contractEnquiries.pop();
  const { promise, resolve } = Promise.withResolvers<void>();
  server.next(Endpoint.getContractEnquiry).delay(promise);
  await start(page).getByText('Download from Brimley').click();
  await pressBackKey(page);
  await page.locator('app-home ion-item', { hasText: 'Contract Enquiry' }).click();
  await expect(start(page).locator('ion-spinner')).toBeVisible();
  resolve();
  await expect(contracts(page)).toContainText(`${contractEnquiries.length} available`);
  await expect(start(page).locator('ion-spinner')).toHaveCount(0);
});

test('keeps the stored contracts when a download fails', async ({ page, server }) => {
  await download(page);
  const available = await contracts(page).innerText();
  for (const { reply, says } of [
    { reply: { statusCode: 1, statusMessage: 'No' }, says: 'There is no Contract Enquiry information' },
    { reply: { DispatchCode: 0, statusCode: 0 }, says: "The server's reply could not be understood" },
    { reply: { DispatchCode: 0, statusCode: 1, statusMessage: 'Out for lunch' }, says: 'Out for lunch' },
    { reply: '<html>', says: 'Communication Error' },
  ]) {
    server.next(Endpoint.getContractEnquiry).answer(reply);
    await start(page).getByText('Download from Brimley').click();
    await expect(toast(page)).toContainText(says);
    await closeToast(page);
    expect(await contracts(page).innerText()).toBe(available);
  }

  await goWithin(page, '/contract-enquiry/summary/gone');
  await expect(summary(page)).toContainText('This contract is no longer on this device');
});
