import type { Locator, Page } from '@playwright/test';
import { expect } from './journey.ts';

/* What users do on any page. */

/*
 * Ionic adds alerts and toasts to the page before it shows them. Until then, the back key closes whatever lies below,
 * so these locators match only visible ones.
 */
export const alert = (page: Page) => page.locator('ion-alert').filter({ visible: true });
/** The latest toast; the previous one may still be closing. */
export const toast = (page: Page) => page.locator('app-toast').filter({ visible: true }).last();
export const pressBackKey = (page: Page) => page.evaluate(() => document.dispatchEvent(new CustomEvent('backbutton')));

export async function choose(page: Page, title: string, option: string): Promise<void> {
  await page.getByRole('button', { name: `${title}:` }).click();
  await pick(page, option);
  await expect(page.locator('app-mlo-select-dialog')).toHaveCount(0); // a list that is still closing takes the focus
}

/** Chooses an option in the open pick list. */
export async function pick(page: Page, option: string): Promise<void> {
  const options = page.locator('app-mlo-select-dialog').last(); // the previous list may still be closing
  await options.locator('label', { hasText: option }).click();
  await options.getByRole('button', { name: /^(OK|Select)$/ }).click();
}

/** Types a value into the editor of a field. */
export async function enter(page: Page, title: string, value: string): Promise<void> {
  await page.getByRole('button', { name: `${title}:` }).click();
  const editor = page.locator('mlo-input-dialog');
  await editor.getByLabel(title).fill(value);
  await editor.getByLabel(title).press('Enter');
  await expect(editor).toHaveCount(0);
}

export async function answer(page: Page, button: string): Promise<void> {
  await alert(page).getByRole('button', { name: button, exact: true }).click();
  await expect(alert(page)).toHaveCount(0);
}

export async function closeToast(page: Page): Promise<void> {
  await toast(page).getByRole('button', { name: 'Close' }).click();
  await expect(toast(page)).toHaveCount(0);
}

/** Taps two buttons so fast that the app hasn't handled the first tap before the second. */
export async function tapBoth(first: Locator, second: Locator): Promise<void> {
  const next = await second.elementHandle();
  await first.evaluate((button: HTMLElement, next) => [button.click(), (next as HTMLElement).click()], next);
}

/** Taps the place of a button until its page has gone, like an impatient user with a slow phone. */
export async function tapUntilGone(button: Locator): Promise<void> {
  await button.evaluate(async (element: HTMLElement) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    const place = [left + width / 2, top + height / 2] as const;
    while (element.isConnected) {
      (document.elementFromPoint(...place) as HTMLElement | null)?.click();
      await new Promise(resolve => setTimeout(resolve));
    }
  });
}

type Point = readonly [x: number, y: number];

export async function drag(page: Page, [x, y]: Point, [toX, toY]: Point): Promise<void> {
  // If no gesture handles a drag, the mouse selects text. The next drag would move that text, and taps are ignored.
  const deselect = () => page.evaluate(() => getSelection()?.removeAllRanges());
  await deselect();
  // Right after a dialog has closed, the app ignores taps.
  await expect(page.locator('.mlo-tap-catcher')).toHaveCount(0);
  await page.mouse.move(x, y);
  await page.mouse.down();
  for (let step = 0.1; step <= 1; step += 0.1) {
    await page.mouse.move(x + (toX - x) * step, y + (toY - y) * step);
    await page.waitForTimeout(16);
  }
  await page.mouse.up();
  await deselect();
}

/** Starts to swipe back to the previous page, then cancels. */
export async function swipeBackAndLetGo(page: Page, before: Locator): Promise<void> {
  await expect(before).toHaveClass(/ion-page-hidden/);
  await page.mouse.move(5, 400);
  await page.mouse.down();
  await page.mouse.move(60, 400, { steps: 10 });
  await expect(before).not.toHaveClass(/ion-page-hidden/);
  await page.mouse.move(20, 400, { steps: 10 });
  await page.mouse.up();
  await expect(before).toHaveClass(/ion-page-hidden/);
}

/** Opens a sliding row by script, since dragging it with the mouse would also tap it. */
export async function swipeOpen(row: Locator, side: 'start' | 'end' = 'end'): Promise<void> {
  await expect(row).not.toHaveClass(/item-sliding-closing/); // a row that is still closing does not open
  await row.dispatchEvent('pointerdown'); // some rows render their options only then
  await row.evaluate((sliding, to) => (sliding as unknown as { open(side: string): Promise<void> }).open(to), side);
  await expect(row).toHaveClass(/item-sliding-active-slide/);
}

/** Taps an option of a sliding row. */
export async function tapOption(row: Locator, name: string, side: 'start' | 'end' = 'end'): Promise<void> {
  await swipeOpen(row, side);
  await row.locator('ion-item-option').getByRole('button', { name }).click();
}

/** Pulls a page or list down to refresh it. */
export async function pullDown(page: Page, content: Locator): Promise<void> {
  // Right after rendering, Ionic's refresher doesn't react to gestures yet.
  const canPull = () =>
    content.locator('ion-refresher').evaluateAll(all => all.every(one => 'gesture' in one && !!one.gesture));
  await expect.poll(canPull).toBe(true);
  const { x, y, width } = (await content.boundingBox())!;
  await drag(page, [x + width / 2, y + 20], [x + width / 2, y + 320]);
}

/** A test image, like one that the device's file chooser would return. */
export async function drawPicture(page: Page, width: number, height: number, type: string): Promise<Buffer> {
  const dataUrl = await page.evaluate(
    ([width, height, type]) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height });
      canvas.getContext('2d')!.fillRect(0, 0, width / 2, height);
      return canvas.toDataURL(type);
    },
    [width, height, type] as const,
  );
  return Buffer.from(dataUrl.split(',')[1]!, 'base64');
}

/** Adds a photo to the document whose photos are shown. */
export async function addPhoto(page: Page, source: string, name: string, buffer: Buffer): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await page.locator('app-gallery').getByRole('button', { name: 'Add' }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: source }).click();
  await (await chooser).setFiles({ name, mimeType: `image/${name.split('.')[1]}`, buffer });
}
