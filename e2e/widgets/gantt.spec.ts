import type { Page } from '@playwright/test';
import { drag } from '../actions.ts';
import { expect, test } from './examples.ts';

const gantt = (page: Page) => page.locator('mlo-gantt');
const bar = (page: Page, name: string) => gantt(page).locator('.row').getByRole('button', { name });
const weekend = (page: Page) => gantt(page).locator('.weekend').first();
const widthOfDay = async (page: Page) => (await weekend(page).boundingBox())!.width;

test('a one-day bar accepts taps next to it, and tapping a label selects no bar', async ({ page }) => {
  await gantt(page).scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await bar(page, 'Air test').locator('.bar').boundingBox())!;
  expect(width).toBeLessThan(6);
  await page.mouse.click(x - 18, y + height / 2);
  await expect(page.getByText('Tapped: Air test')).toBeVisible();

  await gantt(page).locator('.labels').getByText('Groundworks').click();
  await expect(gantt(page).locator('.labels > *')).toHaveCount(7);
  await gantt(page).locator('.labels').getByText('Foundations').click();
  await expect(page.getByText('Tapped: Air test')).toBeVisible();
});

test('pinching, scrolling and dragging zoom, and a pinch keeps the days under the fingers', async ({ page }) => {
  await gantt(page).scrollIntoViewIfNeeded();
  const { x, y } = (await gantt(page).boundingBox())!;
  const before = await widthOfDay(page);
  expect(before).toBeCloseTo(1000 / 31, 0);

  const fingers = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) =>
    fingers.send('Input.dispatchTouchEvent', { type, touchPoints: places.map((x, id) => ({ x, y: y + 330, id })) });
  await touch('touchStart', x + 200, x + 260);
  const [held] = await daysAt(page, x + 200);
  await touch('touchMove', x + 190, x + 280);
  await touch('touchMove', x + 180, x + 300);
  await touch('touchEnd');
  expect(await widthOfDay(page)).toBeCloseTo(before * 2, 0);
  expect((await daysAt(page, x + 180))[0]).toBe(held);

  await page.mouse.move(x + 250, y + 330);
  await page.keyboard.down('Control');
  await page.mouse.wheel(0, 1000);
  await page.keyboard.up('Control');
  await expect.poll(() => widthOfDay(page)).toBeCloseTo(before, 0); // no further out than the chosen range

  await drag(page, [x + 200, y + 330], [x + 300, y + 330]);
  await expect.poll(() => widthOfDay(page)).toBeGreaterThan(before * 2);
});

/** The day drawn at this x position, in days from today. */
function daysAt(page: Page, x: number): Promise<number[]> {
  return gantt(page).evaluate((gantt, x) => {
    const cells = [...gantt.querySelectorAll('.plot.ticks > div')].map(cell => cell.getBoundingClientRect());
    const today = gantt.querySelector('.today')!.getBoundingClientRect().left;
    return cells
      .filter(cell => cell.left <= x && x < cell.right)
      .map(cell => Math.round((cell.left - today) / cell.width));
  }, x);
}
