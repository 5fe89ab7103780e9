import { test as journey } from '../journey.ts';

/** Journeys over the page of widget examples, which only the development build has: `npm run build:examples`. */
export const test = journey.extend({
  app: 'dist/examples/browser',
  page: async ({ page }, use) => {
    await page.goto('/examples?ionic:animated=false');
    await use(page);
  },
});

export { expect } from '@playwright/test';
