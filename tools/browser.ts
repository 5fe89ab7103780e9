import { chromium } from '@playwright/test';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { run } from './command.ts';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The browser named by the variable CHROMIUM, else the first one on PATH. Without either, Playwright uses its own. */
function findBrowser(): string | undefined {
  const folders = (process.env['PATH'] ?? '').split(delimiter);
  const candidates = names.flatMap(name => folders.map(folder => join(folder, name)));
  return process.env['CHROMIUM'] || candidates.find(existsSync);
}

/** For journeys and measurements alike. */
export function browserOptions() {
  return {
    executablePath: findBrowser(),
    // Otherwise every window also loads two invisible pages for its address bar, which takes a third of its time.
    args: ['--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup'],
  };
}

/** Installs Chromium if the machine has no browser. Returns whether there is one now. */
export async function provideBrowser(): Promise<boolean> {
  const isThere = () => existsSync(findBrowser() ?? chromium.executablePath());
  if (isThere()) return true;
  console.log('Installing Chromium…');
  if (process.getuid?.() === 0) await run('apt-get update && apt-get install -y chromium', { quietly: true });
  if (!isThere()) await run('playwright install chromium', { quietly: true });
  return isThere();
}
