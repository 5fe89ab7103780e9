import { readFileSync } from 'node:fs';
import { expect, test } from '@playwright/test';
import { allowRelay, readReleaseSettings } from './release-settings.ts';

const good = {
  BRIMLEY_RELAY_ADDRESS: 'https://relay{channel}.example.com/api/',
  BRIMLEY_APPLICATION_ID: '0F8FAD5B-D9CB-469F-A165-70867728950E',
  BRIMLEY_TOKEN_PASS_PHRASE: 'twenty characters...',
  BRIMLEY_PUSH_APPLICATION_ID: 'push',
  BRIMLEY_SUPPORT_EMAIL: 'support@example.com',
  BRIMLEY_SUPPORT_TELEPHONE: '+441632960000',
};

test('a release needs every setting in the right format', () => {
  expect(readReleaseSettings(good)).toMatchObject({
    problems: [],
    environment: { production: true, relayAddress: 'https://relay{channel}.example.com/api/' },
  });
  expect(readReleaseSettings({}).problems).toHaveLength(6);
  for (const [variable, value] of [
    ['BRIMLEY_RELAY_ADDRESS', 'http://relay{channel}.example.com/api/'],
    ['BRIMLEY_RELAY_ADDRESS', 'https://relay.example.com/api/'],
    ['BRIMLEY_RELAY_ADDRESS', 'https://relay.example.com/{channel}/'],
    ['BRIMLEY_RELAY_ADDRESS', 'https://relay{channel}.example.com/api'],
    ['BRIMLEY_APPLICATION_ID', '0f8fad5b-d9cb-469f-a165-70867728950e'],
    ['BRIMLEY_TOKEN_PASS_PHRASE', 'nineteen characters'],
  ] as const) {
    const { problems } = readReleaseSettings({ ...good, [variable]: value });
    expect(problems, value).toEqual([expect.stringContaining(variable)]);
  }
});

test('the Content Security Policy of a release allows every channel of its relay', () => {
  const page = readFileSync('src/index.html', 'utf8');
  for (const [address, hosts] of [
    ['https://relay{channel}.example.com/api/', 'https://*.example.com'],
    ['https://{channel}.relay.example.com:8443/', 'https://*.relay.example.com:8443'],
    ['https://eu.relay-{channel}-b.example.com/', 'https://*.example.com'],
  ] as const)
    expect(allowRelay(page, address)).toContain(` data: blob: ${hosts};`);
});
