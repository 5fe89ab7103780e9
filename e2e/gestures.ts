import type { Page } from '@playwright/test';

/** Drags the page down with a finger, as to refresh its list. */
export async function pullDown(page: Page): Promise<void> {
  await page.mouse.move(200, 300);
  await page.mouse.down();
  for (let y = 300; y <= 600; y += 20) {
    await page.mouse.move(200, y);
    await page.waitForTimeout(16);
  }
  await page.mouse.up();
}
