import type { Page } from '@playwright/test';
import { startAs } from '../../e2e/sign-in.ts';
import { median } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, timeToScreen } from './figure.ts';

const card = 'mlo-op-details';

export const findingOpportunities: Figure = {
  what: 'searching 5,000 opportunities',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await openList(page);
    const search = page.locator('app-op-list').getByRole('searchbox');
    const times: number[] = [];
    for (let round = 0; round < 11; round++) {
      await search.fill('nobody');
      await page.getByText('No Opportunities to show').waitFor();
      // The search field is debounced; the delay does not count.
      times.push(await timeToScreen(page, 'ionInput', card, () => search.fill('asked for')));
    }
    return median(times);
  },
};

export const openingStage: Figure = {
  what: 'expanding a pipeline stage with 2,000 opportunities',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await openList(page);
    await page.locator('app-op-list ion-segment-button', { hasText: 'Pipeline' }).click();
    const stage = page.locator('app-stage-header', { hasText: 'PRICING' });
    const times: number[] = [];
    for (let round = 0; round < 11; round++) {
      times.push(await timeToScreen(page, 'click', card, () => stage.click()));
      await stage.click();
      await page.locator(card).first().waitFor({ state: 'detached' });
    }
    return median(times);
  },
};

async function openList(page: Page): Promise<void> {
  await startAs(page, 'helen');
  await page.locator('app-home').getByText('Opportunities', { exact: true }).click();
  await page.locator(card).first().waitFor();
}
