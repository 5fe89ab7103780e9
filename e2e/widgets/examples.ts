import type { Page } from '@playwright/test';
import { goWithin, test as journey } from '../journey.ts';

/** For journeys on the page of widget examples, which needs `npm run build:examples`. */
export const test = journey.extend({
  app: 'dist/examples/browser',
  page: async ({ page }, use) => {
    await page.goto('/examples?ionic:animated=false');
    await use(page);
  },
});

/** Opens the examples without reloading the app, so that the user stays signed in. */
export async function goToExamples(page: Page): Promise<void> {
  await goWithin(page, '/examples');
  await page.locator('app-examples').waitFor();
}

export { expect } from '@playwright/test';
