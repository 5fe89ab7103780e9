import { test as base, type ConsoleMessage, expect, type Page } from '@playwright/test';
import { activationCodeOf } from '../back-office/areas/devices.ts';
import { type PracticeServer, startPracticeServer } from '../back-office/server.ts';

interface Journey {
  /** Folder of the build under test. */
  app: string;
  /** The practice back office. A journey fails at its end if anything is left in `server.faults`. */
  server: PracticeServer;
  watchedPage: void;
}

/** Each journey has its own back office and port, and therefore starts with an empty database. */
export const test = base.extend<Journey>({
  app: ['dist/app/browser', { option: true }],
  server: async ({ app }, use) => {
    const server = await startPracticeServer({ app });
    await use(server);
    await server.close();
    expect(server.faults).toEqual([]);
  },
  baseURL: async ({ server }, use) => use(server.url),
  /** Uncaught errors, violations of the Content Security Policy and secrets on the console count as faults too. */
  watchedPage: [
    async ({ context, server }, use) => {
      const lines: Promise<string>[] = [];
      context.on('console', message => lines.push(wholeTextOf(message)));
      context.on('weberror', error => server.faults.push(`uncaught ${error.error().stack}`));
      await use();
      for (const line of await Promise.all(lines)) {
        if (line.includes('Content Security Policy')) server.faults.push(line);
        if (line.startsWith('ERROR')) server.faults.push(`uncaught ${line}`);
        if (secretsOf(server).some(secret => line.includes(secret))) server.faults.push(`on the console: ${line}`);
      }
    },
    { auto: true },
  ],
});

/** Includes the full content of logged objects, which `text()` shortens and which might hold a secret. */
async function wholeTextOf(message: ConsoleMessage): Promise<string> {
  const values = await Promise.all(message.args().map(value => value.jsonValue().catch(() => undefined)));
  return `${message.text()} ${JSON.stringify(values)}`;
}

/** Tokens, the prefix of encrypted ones, and passwords, both typed and correct. */
function secretsOf({ office, requests }: PracticeServer): string[] {
  const passwords = office.users.flatMap(({ password }) => [password, activationCodeOf(password)]);
  const typed = requests.map(({ body }) => body['activationCode']).filter(code => typeof code === 'string' && code);
  const subscribers = [...office.devices.values()].flatMap(({ pushToken }) => pushToken ?? []);
  return [...office.devices.keys(), 'U2FsdGVkX1', ...subscribers, ...passwords, ...(typed as string[])];
}

/** Navigates within the app without reloading it. */
export async function goWithin(page: Page, path: string): Promise<void> {
  await page.evaluate(address => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);
}

export { expect } from '@playwright/test';
