import type { Page } from '@playwright/test';
import { median, medianRatio } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, timeToScreen } from './figure.ts';

const list = 'app-mlo-select-dialog';

export const openingPickList: Figure = {
  what: 'opening a pick list of 20,000 options, compared with 20',
  atMost: 2,
  unit: '×',
  async measure(page) {
    await page.goto('/examples?ionic:animated=false');
    return medianRatio(
      () => timeToOpen(page, 'Every Supplier'),
      () => timeToOpen(page, 'Few Suppliers'),
    );
  },
};

export const searchingPickList: Figure = {
  what: 'searching a pick list of 20,000 options',
  atMost: 50,
  unit: 'ms',
  async measure(page) {
    await page.goto('/examples?ionic:animated=false');
    await timeToOpen(page, 'Every Supplier', { close: false });
    const search = page.locator(list).getByRole('searchbox');
    const found = `${list} mark:not(:empty)`;
    const times: number[] = [];
    for (const letter of 'rgpsjabcdef') {
      // The search field is debounced; the delay does not count.
      times.push(await timeToScreen(page, 'ionInput', found, () => search.pressSequentially(letter)));
      await search.fill('');
      await page.locator(found).first().waitFor({ state: 'detached' });
    }
    return median(times);
  },
};

async function timeToOpen(page: Page, title: string, { close = true } = {}): Promise<number> {
  const field = page.locator(`mlo-select [aria-label^="${title}: "]`);
  await field.scrollIntoViewIfNeeded();
  const time = await timeToScreen(page, 'click', `${list} label`, () => field.click());
  if (close) {
    await page.locator(list).getByRole('button', { name: 'Cancel' }).click();
    await page.locator(list).waitFor({ state: 'detached' });
  }
  return time;
}
