import { defineConfig, devices } from '@playwright/test';
import { findBrowser } from './tools/browser.ts';

/** The practice back office runs in the tests' own process, and means the same day as the browser. */
process.env['TZ'] = 'Europe/London';

export default defineConfig({
  fullyParallel: true,
  workers: '100%',
  expect: { timeout: 10_000 }, // they all want the machine at once
  forbidOnly: !!process.env['CI'],
  reporter: 'list',
  use: {
    viewport: { width: 390, height: 844 },
    timezoneId: process.env['TZ'],
    locale: 'en-GB',
    trace: 'retain-on-failure',
    launchOptions: { executablePath: findBrowser() },
  },
  projects: [
    { name: 'md', testDir: 'e2e' },
    { name: 'ios', testDir: 'e2e', use: { userAgent: devices['iPhone 14'].userAgent } },
    { name: 'tools', testMatch: ['back-office/**/*.spec.ts', 'tools/**/*.spec.ts'] },
  ],
});
