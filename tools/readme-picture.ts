/** Makes the picture of the README from the app itself: `npm run build && node tools/readme-picture.ts`. */
import { chromium, type Page } from '@playwright/test';
import { startPracticeServer } from '../back-office/server.ts';
import { choose, enter } from '../e2e/actions.ts';
import { startAs } from '../e2e/sign-in.ts';
import { browserOptions } from './browser.ts';

const screens: Buffer[] = [];
const shoot = async (page: Page) => {
  await page.mouse.move(195, 600); // away from buttons, which change colour under the mouse
  await page.waitForTimeout(1000); // for images and icons to load
  screens.push(await page.screenshot());
};

const server = await startPracticeServer();
const browser = await chromium.launch(browserOptions());
const page = await browser.newPage({ baseURL: server.url, viewport: { width: 390, height: 780 }, locale: 'en-GB' });

await startAs(page, 'sarah');
await shoot(page);

await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
await page.getByRole('button', { name: 'Add a Purchase Order...' }).click();
await choose(page, 'Contract', '1054');
await choose(page, 'Supplier', 'Calder Aggregates Ltd');
await page.getByRole('tab', { name: 'Lines' }).click();
const quantities = {
  'Facing bricks': '2',
  'Dense concrete blocks': '40',
  'Building sand': '6',
  'A193 reinforcing': '8',
  '8-yard skip': '1',
};
for (const [item, quantity] of Object.entries(quantities)) {
  await page.getByRole('button', { name: 'Add a Line...' }).click();
  await choose(page, 'Item Reference', item);
  await enter(page, 'Quantity', quantity);
  if (item === '8-yard skip') await shoot(page);
  await page.getByRole('button', { name: 'Done' }).click();
}
await page.emulateMedia({ colorScheme: 'dark' });
await shoot(page);

const images = screens.map(screen => `<img src="data:image/png;base64,${screen.toString('base64')}">`);
await page.setViewportSize({ width: 1290, height: 840 });
await page.setContent(`
  <style>
    body { display: flex; gap: 30px; margin: 30px; }
    img { width: 390px; border-radius: 24px; box-shadow: 0 4px 20px rgb(0 0 0 / 35%); }
  </style>
  ${images.join('')}`);
await page.screenshot({ path: 'src/pictures/readme.png', omitBackground: true });
await browser.close();
await server.close();
