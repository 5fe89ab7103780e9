import { defineConfig, devices } from '@playwright/test';
import { findBrowser } from './tools/browser.ts';

export default defineConfig({
  fullyParallel: true,
  workers: '100%',
  forbidOnly: !!process.env['CI'],
  reporter: 'list',
  use: {
    viewport: { width: 390, height: 844 },
    timezoneId: 'Europe/London',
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
