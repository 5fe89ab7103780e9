import { defineConfig, devices } from '@playwright/test';
import { browserOptions } from './tools/browser.ts';

/** The practice back office runs in the tests' own process, and means the same day as the browser. */
process.env['TZ'] = 'Europe/London';

export default defineConfig({
  fullyParallel: true,
  workers: '100%',
  // They all want the machine at once, and it may have other work as well.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  forbidOnly: !!process.env['CI'],
  reporter: 'list',
  use: {
    viewport: { width: 390, height: 844 },
    timezoneId: process.env['TZ'],
    locale: 'en-GB',
    trace: { mode: 'retain-on-failure', screenshots: false }, // pictures would cost a fifth of the run
    launchOptions: browserOptions(),
  },
  projects: [
    { name: 'md', testDir: 'e2e', grepInvert: /@ios/ },
    { name: 'ios', testDir: 'e2e', use: { userAgent: devices['iPhone 14'].userAgent } },
    { name: 'tools', testMatch: ['back-office/**/*.spec.ts', 'tools/**/*.spec.ts'] },
  ],
});
