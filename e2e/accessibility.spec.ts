import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Page } from '@playwright/test';
import type * as Axe from 'axe-core';
import { pressBackKey, pullDown } from './actions.ts';
import { expect, goWithin, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

/** Runs axe-core on the topmost dialog, or on the whole page if no dialog is open. Every violation fails the test. */
async function expectAccessible(page: Page, screen: string): Promise<void> {
  await page.waitForTimeout(500); // while text fades in, its contrast is too low
  await page.evaluate(axe);
  const faults = await page.evaluate(async () => {
    const dialogs = document.querySelectorAll('ion-modal.show-modal, ion-popover:not(.overlay-hidden)');
    const { axe } = window as unknown as { axe: typeof Axe };
    const rules = { region: { enabled: false } }; // the tab bar is outside all landmarks
    const { violations } = await axe.run(Array.from(dialogs).at(-1) ?? document, { rules });
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
  });
  expect.soft(faults, screen).toEqual([]);
}

test('axe-core finds no fault on the main screens', async ({ page }) => {
  await startAs(page, 'sarah');
  const open = async (item: string, content: string) => {
    await goWithin(page, '/home');
    await page.locator('app-home').getByText(item, { exact: true }).click();
    await page.locator(content).first().waitFor();
  };
  const check = (screen: string) => expectAccessible(page, screen);
  await check('home');

  await open('Purchase Orders', 'app-purchase-order-list');
  await page.getByRole('button', { name: 'Add a Purchase Order...' }).click();
  await page.getByRole('button', { name: 'Contract:' }).click();
  await page.locator('app-mlo-select-dialog label').first().waitFor();
  await check('list of options');
  await pressBackKey(page);
  await check('order');
  const heard = await page.locator('app-order-details').ariaSnapshot();
  for (const name of ['Contract', 'P/O Number', 'Due Date', 'Internal Reference'])
    expect(heard.split(name), `"${name}" is read out once`).toHaveLength(2);

  await open('Record Delivery', 'app-order-list .nothing-here');
  await pullDown(page, page.locator('app-order-list ion-content'));
  await page.locator('app-order-row').first().waitFor();
  await check('orders to deliver');

  await open('Contracts', 'app-contract-row');
  await page.locator('app-contract-row', { hasText: 'Q1042' }).click();
  await page.locator('mlo-task').first().waitFor();
  await check('tasks');

  await open('Document List', 'app-approval-row');
  await check('approvals');
  await page.locator('app-approval-row').first().locator('ion-item').click();
  await check('list of actions');
  await pressBackKey(page);

  await open('Opportunities', 'mlo-op-details');
  await check('opportunities');
  await page.locator('mlo-op-details').nth(1).click();
  await check('opportunity');
  await pressBackKey(page);

  await open('My Diary', 'mlo-event-schedule button');
  await check('diary');
  await page.locator('mlo-event-schedule button').first().click();
  await check('diary entry');
});

test('numbers and amounts are not cut off if the text size changes while a page is open', async ({ page }) => {
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Opportunities', { exact: true }).click();
  const row = page.locator('mlo-op-details').nth(2);
  const title = page.locator('mlo-opportunity-editor ion-title');
  const isCutOff = (element: Element) => {
    const box = element.shadowRoot?.querySelector('.toolbar-title') ?? element;
    return box.scrollWidth > box.clientWidth;
  };
  for (const fontSize of ['100%', '130%', '200%']) {
    await page.evaluate(size => Object.assign(document.documentElement.style, { fontSize: size }), fontSize);
    for (const value of ['0000000814', '£1,351,600.00']) {
      await expect.poll(() => row.getByText(value).evaluate(isCutOff), `${value} at ${fontSize}`).toBe(false);
    }
    await row.click();
    await expect(title).toHaveText('0000000814');
    expect(await title.evaluate(isCutOff), fontSize).toBe(false);
    await pressBackKey(page);
    await expect(title).toHaveCount(0);
  }
});
