import { defineConfig, devices } from '@playwright/test';
import { browserOptions } from './tools/browser.ts';

/** The practice back office runs in this process, and must agree with the browser on today's date. */
process.env['TZ'] = 'Europe/London';

export default defineConfig({
  fullyParallel: true,
  workers: '100%',
  // Generous, since tests run on all cores at once and the machine may be busy otherwise.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  forbidOnly: !!process.env['CI'],
  retries: process.env['CI'] ? 1 : 0, // a journey that passes only on retry is listed as "flaky": find out why
  reporter: 'list',
  use: {
    viewport: { width: 390, height: 844 },
    timezoneId: process.env['TZ'],
    locale: 'en-GB',
    trace: { mode: 'retain-on-failure', screenshots: false }, // screenshots would take a fifth of the run
    launchOptions: browserOptions(),
  },
  projects: [
    { name: 'md', testDir: 'e2e', grepInvert: /@ios/ },
    { name: 'ios', testDir: 'e2e', use: { userAgent: devices['iPhone 14'].userAgent } },
    { name: 'tools', testMatch: ['back-office/**/*.spec.ts', 'tools/**/*.spec.ts'] },
  ],
});
