import type { Page } from '@playwright/test';
import { execute } from '../../e2e/database.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { median, medianRatio } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, numbers, readComparison, timeToScreen } from './figure.ts';

export const openingOrders: Figure = {
  what: 'opening the list of orders to deliver with 5,000 orders, compared with 20',
  atMost: 2,
  unit: '×',
  async measure(page) {
    await startAs(page, 'sarah');
    await insertOrders(page, 5000, 1);
    await insertOrders(page, 20, 2);
    return medianRatio(
      () => timeToOpen(page, 1),
      () => timeToOpen(page, 2),
    );
  },
};

export const searchingOrders: Figure = {
  what: 'searching 5,000 orders to deliver',
  atMost: 50,
  unit: 'ms',
  async measure(page) {
    await startAs(page, 'sarah');
    await insertOrders(page, 5000, 1);
    await page.reload(); // the app reads only at start-up that the orders have been downloaded
    await page.locator('app-home').getByText('Record Delivery', { exact: true }).click();
    const search = page.locator('app-order-list').getByRole('searchbox');
    const times: number[] = [];
    for (let i = 1; i <= 11; i++) {
      // The search field is debounced; the delay does not count.
      times.push(await timeToScreen(page, 'ionInput', 'app-order-row mark', () => search.fill(`supplier ${i}`)));
      await search.fill('');
      await page.locator('app-order-row mark').first().waitFor({ state: 'detached' });
    }
    return median(times);
  },
};

export const typingDelivered: Figure = {
  what: 'colouring a quantity as it is typed, in a delivery of 200 lines',
  atMost: 50,
  unit: 'ms',
  async measure(page) {
    await startAs(page, 'sarah');
    await insertOrders(page, 1, 1, 200);
    await page.reload(); // the app reads only at start-up that the orders have been downloaded
    await page.locator('app-home').getByText('Record Delivery', { exact: true }).click();
    await page.locator('app-order-row ion-item').click();
    await page.getByRole('tab', { name: 'Lines' }).click();
    const quantity = page.locator('app-delivery-line').nth(5).getByLabel('This');
    const times: number[] = [];
    for (let i = 1; i <= 11; i++) {
      times.push(await timeToScreen(page, 'input', 'app-delivery-line .as-expected', () => quantity.fill('10')));
      await quantity.fill('0');
      await page.locator('app-delivery-line .as-expected').waitFor({ state: 'detached' });
    }
    return median(times);
  },
};

export const savingDelivery: Figure = {
  what: 'saving a delivery of 200 lines with 20 photos, compared with writing the same rows directly',
  atMost: 3,
  unit: '×',
  measure: page => readComparison(page, 'saving-a-delivery'),
};

/** Inserts orders for ten of each item, with nothing delivered yet, as if they had been downloaded. */
async function insertOrders(page: Page, count: number, companyId: number, linesOfEach = 6): Promise<void> {
  const order = `'order ' || ${companyId} || ' ' ||`;
  await execute(
    page,
    `INSERT INTO PurchaseOrder (uuid, companyUuid, poNumber, poDate, dueDate, supplierRef, supplierName, siteReference,
       siteAddress, internalRef, contractNumbers, orderStatus, documentChecked)
     ${numbers(count)} SELECT ${order} i, uuid, printf('%010d', i), '2026-03-27', '2026-04-27', 'S' || i, 'Supplier ' || i,
       'Mill Lane, York', 'Depot', 'Gate ' || i, '1042', 2, 1 FROM number, Company WHERE id = ${companyId}`,
  );
  await execute(page, `UPDATE Company SET orderListRefreshed = '2026-03-27T08:00:00Z' WHERE id = ${companyId}`);
  await execute(
    page,
    `INSERT INTO PurchaseOrderDetailLine (uuid, purchaseOrderUuid, lineId, description, quantityOrdered)
     ${numbers(count * linesOfEach)}
     SELECT 'line ' || ${companyId} || ' ' || i, ${order} (i % ${count} + 1), i, 'Line ' || i, 10 FROM number`,
  );
}

async function timeToOpen(page: Page, companyId: number): Promise<number> {
  await execute(page, `UPDATE AppSetting SET selectedCompanyUuid = (SELECT uuid FROM Company WHERE id = ${companyId})`);
  await page.goto('/?ionic:animated=false');
  const entry = page.locator('app-home').getByText('Record Delivery', { exact: true });
  await entry.waitFor();
  return timeToScreen(page, 'click', 'app-order-row', () => entry.click());
}
