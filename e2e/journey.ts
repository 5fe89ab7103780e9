import { test as base } from '@playwright/test';
import { type PracticeServer, startPracticeServer } from '../back-office/server.ts';

/** Every journey gets a back office and an address of its own, and with them an empty database. */
export const test = base.extend<{ server: PracticeServer }>({
  server: async ({}, use) => {
    const server = await startPracticeServer();
    await use(server);
    await server.close();
  },
  baseURL: async ({ server }, use) => use(server.url),
});

export { expect } from '@playwright/test';
