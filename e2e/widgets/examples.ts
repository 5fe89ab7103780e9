import type { Page } from '@playwright/test';
import { goWithin, test as journey } from '../journey.ts';

/** Journeys over the page of widget examples, which only the development build has: `npm run build:examples`. */
export const test = journey.extend({
  app: 'dist/examples/browser',
  page: async ({ page }, use) => {
    await page.goto('/examples?ionic:animated=false');
    await use(page);
  },
});

/** Without loading the app anew: its user stays signed in, in the current company. */
export async function goToExamples(page: Page): Promise<void> {
  await goWithin(page, '/examples');
  await page.locator('app-examples').waitFor();
}

export { expect } from '@playwright/test';
