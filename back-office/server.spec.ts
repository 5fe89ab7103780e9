import { expect, test as base } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { practiceSettings } from '../src/environments/practice-settings.ts';
import { type PracticeServer, startPracticeServer } from './server.ts';

const test = base.extend<{ server: PracticeServer }>({
  server: async ({}, use) => {
    const server = await startPracticeServer();
    await use(server);
    await server.close();
  },
});

const activation = {
  userLoginName: 'Sarah',
  activationCode: 'hardhat1',
  deviceName: 'Practice phone',
  applicationId: practiceSettings.brimleyWebApiId,
  appVersion: '1.0.0',
};

function post(server: PracticeServer, path: string, body: object, token?: string, channel = 3): Promise<Response> {
  return fetch(`${server.url}/relay/${channel}/api/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(token !== undefined && { Authorization: `Bearer ${token}` }) },
    body: JSON.stringify(body),
  });
}

const ask = (server: PracticeServer, code: Endpoint, token?: string, body: object = { appVersion: '1.0.0' }) =>
  post(server, `devicemessages/postonpremise/${code}/`, body, token);

async function activate(server: PracticeServer, changes: object): Promise<unknown> {
  const response = await post(server, 'devicetokens/activatedevice', { ...activation, ...changes }, undefined, 0);
  return response.json();
}

test('a device signs in and asks for its rights, the version and its companies', async ({ server }) => {
  const { Token: token, ...reply } = (await activate(server, {})) as { Token: string };
  expect(reply).toMatchObject({ StatusCode: 0, RelayChannel: 3, CustomerBlocked: false });

  const answers = await Promise.all(
    [Endpoint.whoAmI, Endpoint.versionCheck, Endpoint.getCompanies].map((code): Promise<unknown> =>
      ask(server, code, token).then(response => response.json()),
    ),
  );
  const envelope = { DispatchCode: 0, statusCode: 0 };
  expect(answers).toMatchObject([
    { ...envelope, currentUserSettings: { name: 'Sarah Whitmore', diaryEnabled: true } },
    { ...envelope, version: '27.1.35' },
    { ...envelope, companies: [{ id: 1 }, { id: 2 }] },
  ]);
  expect(server.faults).toEqual([]);

  const restarted = await startPracticeServer();
  expect((await ask(restarted, Endpoint.whoAmI, token)).status).toBe(200);
  await restarted.close();
});

for (const { who, changes, status } of [
  { who: 'an unknown user', changes: { userLoginName: 'nobody' }, status: 2 },
  { who: 'a user with a wrong password', changes: { activationCode: 'hardhat2' }, status: 2 },
  { who: 'a blocked user', changes: { userLoginName: 'kevin', activationCode: 'hardhat3' }, status: 3 },
  { who: 'another application', changes: { applicationId: '00000000-0000-4000-8000-0000000000AB' }, status: 1 },
])
  test(`${who} can't sign in`, async ({ server }) => {
    expect(await activate(server, changes)).toEqual({ StatusCode: status });
  });

test('rejects missing and invalid tokens, and those of blocked users', async ({ server }) => {
  const user = server.office.users[0]!;
  const { token } = server.office.signIn(user);
  expect((await ask(server, Endpoint.whoAmI)).status).toBe(401);
  expect((await ask(server, Endpoint.whoAmI, '')).status).toBe(401);
  expect((await ask(server, Endpoint.whoAmI, btoa(`${user.id} made up`))).status).toBe(401);
  user.blocked = true;
  expect((await ask(server, Endpoint.whoAmI, token)).status).toBe(403);
});

test('reports invalid requests as faults', async ({ server }) => {
  const { token } = server.office.signIn(server.office.users[0]!);
  await ask(server, Endpoint.whoAmI, token, { companyId: '1', name: 'Sarah' });
  await post(server, 'devicepush/registertoken', { appVersion: '1.0.0' }, token, 0);
  await post(server, 'devicepush/pokeself', { includeButtons: true, appVersion: '1.0.0' }, token);
  await ask(server, Endpoint.getLineTypes, token);
  await fetch(`${server.url}/relay/3/api/unknown`);
  expect(server.faults).toEqual([
    'whoAmI: name is unexpected',
    'whoAmI: companyId is string, not a number',
    'whoAmI: appVersion is missing',
    'registerPushToken: PushToken is missing',
    'registerPushToken: sent to channel 0',
    'sendTestNotification: address and body differ',
    'getLineTypes: not declared',
    'The relay has no address /relay/3/api/unknown',
  ]);
});

test('uses overridden replies once, in order, then replies as usual', async ({ server }) => {
  const { token } = server.office.signIn(server.office.users[0]!);
  const version = async (): Promise<unknown> => {
    const response = await ask(server, Endpoint.versionCheck, token);
    return response.ok ? response.json() : `${response.status} ${await response.text()}`;
  };
  server.next(Endpoint.versionCheck).refuse('Closed for stocktaking');
  server.next(Endpoint.versionCheck).fail(503, 'Back soon');
  server.next(Endpoint.versionCheck).answer({ version: 'none' });
  server.next(Endpoint.versionCheck).cut('during');
  expect(await version()).toEqual({ DispatchCode: 0, statusCode: 1, statusMessage: 'Closed for stocktaking' });
  expect(await version()).toBe('503 Back soon');
  expect(await version()).toEqual({ version: 'none' });
  await expect(version()).rejects.toThrow();
  expect(await version()).toMatchObject({ version: '27.1.35' });

  const { promise: signal, resolve: release } = Promise.withResolvers<void>();
  server.next(Endpoint.versionCheck).delay(signal);
  const late = version();
  await expect.poll(() => server.received(Endpoint.versionCheck).length).toBe(6);
  server.office.version = '28.0.0';
  release();
  expect(await late).toMatchObject({ version: '28.0.0' });
});

test('a connection cut before a message changes nothing, one cut afterwards keeps the change', async ({ server }) => {
  const device = server.office.signIn(server.office.users[0]!);
  const register = async () => {
    const body = { PushToken: 'a', appVersion: '1.0.0' };
    return (await post(server, 'devicepush/registertoken', body, device.token)).text();
  };
  server.next(Endpoint.registerPushToken).cut('before');
  await expect(register()).rejects.toThrow();
  expect(device.pushToken).toBeUndefined();
  server.next(Endpoint.registerPushToken).cut('after');
  await expect(register()).rejects.toThrow();
  expect(device.pushToken).toBe('a');
});
