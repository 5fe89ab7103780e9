import type { Environment } from '../src/environments/environment.model.ts';

interface Setting {
  variable: string;
  rule: string;
  fits: (value: string) => boolean;
}

/** The environment variables that a release takes its settings from, and their formats. */
const settings: Record<keyof Omit<Environment, 'production'>, Setting> = {
  relayAddress: {
    variable: 'BRIMLEY_RELAY_ADDRESS',
    rule: 'an https address with {channel} in its host, such as https://relay{channel}.example.com/api/',
    fits: value => /^https:\/\/[\w.-]*\{channel\}[\w.-]*(:\d+)?\/([\w.-]+\/)*$/.test(value),
  },
  brimleyWebApiId: {
    variable: 'BRIMLEY_APPLICATION_ID',
    rule: 'a GUID in capitals, with hyphens',
    fits: value => /^[\dA-F]{8}(-[\dA-F]{4}){3}-[\dA-F]{12}$/.test(value),
  },
  tokenPassPhrasePrefix: {
    variable: 'BRIMLEY_TOKEN_PASS_PHRASE',
    rule: 'exactly 20 characters, the same in every release: phones with another one must sign in again',
    fits: value => value.length === 20,
  },
  pushApplicationId: {
    variable: 'BRIMLEY_PUSH_APPLICATION_ID',
    rule: 'the application of the push service',
    fits: value => value !== '',
  },
  supportEmailAddress: {
    variable: 'BRIMLEY_SUPPORT_EMAIL',
    rule: 'an e-mail address',
    fits: value => /^[^\s@]+@[^\s@]+$/.test(value),
  },
  supportTelephoneNumber: {
    variable: 'BRIMLEY_SUPPORT_TELEPHONE',
    rule: 'a telephone number, such as +441632960000',
    fits: value => /^\+?\d+$/.test(value),
  },
};

/** The environment of a release, and a line for each setting that is missing or malformed. */
export function readReleaseSettings(variables: Record<string, string | undefined>) {
  const environment = Object.fromEntries(
    Object.entries(settings).map(([name, { variable }]) => [name, variables[variable] ?? '']),
  );
  const problems = Object.entries(settings)
    .filter(([name, { fits }]) => !fits(environment[name]!))
    .map(([, { variable, rule }]) => `${variable}: ${rule}`);
  return { environment: { ...environment, production: true }, problems };
}

/** Adds the relay to the page's Content Security Policy, with a wildcard, since each channel has its own host. */
export function allowRelay(page: string, relayAddress: string): string {
  const hosts = relayAddress.replace(/^https:\/\/.*\{channel\}[^.:/]*([^/]*)\/.*$/, 'https://*$1');
  const allowed = page.replace(/connect-src [^;]*/, `$& ${hosts}`);
  if (allowed === page) throw new Error('The page does not say whom it may speak to.');
  return allowed;
}
