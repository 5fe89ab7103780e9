import { TestBed } from '@angular/core/testing';
import type { NextReply } from '../../../../back-office/next-reply.ts';
import { type PracticeServer, startPracticeServer } from '../../../../back-office/server.ts';
import { environment } from '../../../environments/environment';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { provideToasts } from '../../../testing/toasts';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { ReportedError } from '../../infrastructure/utils/errors';
import { Network } from '../../platform/network';
import type { Company } from '../account/company';
import { Identity } from '../account/identity';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { type MarloDatabaseService } from '../database/marlo-database.service';
import { MarloRelayService } from './marlo-relay.service';
import { decipherErrorMessage, LostReply, Refusal } from './relay-failure';
import type { RelayReply } from './relay-reply';

const relayAddress = environment.relayAddress;
const isConnected = vi.fn();
const error = vi.fn();
const identity = vi.fn<() => Identity | null>();
let server: PracticeServer;
let database: MarloDatabaseService;
let relay: MarloRelayService;

beforeEach(async () => {
  server = await startPracticeServer();
  environment.relayAddress = server.url + relayAddress;
  isConnected.mockReset().mockResolvedValue(true);
  error.mockReset();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      { provide: Network, useValue: { isConnected } },
      provideToasts({ error }),
      { provide: MarloIdentityService, useValue: { identity } },
    ],
  });
  database = await openAppDatabase();
  relay = TestBed.inject(MarloRelayService);
  const { token } = server.office.signIn(server.office.users[0]!);
  const accessToken = database.encryptToken(token);
  identity.mockReturnValue(Object.assign(new Identity(), { accessToken, relayChannel: server.office.relayChannel }));
});

afterEach(async () => {
  await server.close();
  environment.relayAddress = relayAddress;
});

const logged = () => database.executeSQL('SELECT requestType, url, message FROM RelayError');
const toasts = () => error.mock.calls.map(call => call.map(String));
const unknownError = 'An unknown error occurred.';
const serverFault = "The server couldn't answer. <br /><br />Please try again later, or contact Support.";

/** Name, reply, and for failures the message of the rejection, the title of the toast, and its text if that differs. */
const outcomes: [string, (next: NextReply) => unknown, rejection?: string, title?: string, shown?: string][] = [
  ['successful', next => next],
  ['without DispatchCode', next => next.answer({ StatusCode: 2 })],
  ['without a body', next => next.answer('')],
  ['not an object', next => next.answer('"OK"')],
  [
    'refused by the back office',
    next => next.refuse('Type=1 Comments=Locked <by>\r\n"Tom"'),
    'Type=1 Comments=Locked <by>\r\n"Tom"',
    'Server Error',
    '<strong>The server said:</strong> <span class="fixed-width-text">Locked &lt;by&gt;<br>&quot;Tom&quot;</span>',
  ],
  [
    'refused with another DispatchCode',
    next => next.answer({ DispatchCode: 4, statusCode: 0, statusMessage: 'No' }),
    'No',
    'Server Error',
    '<strong>The server said:</strong> <span class="fixed-width-text">No</span>',
  ],
  [
    'for an unknown type of message',
    next => next.answer({ DispatchCode: 2 }),
    '2 - No message processor handles the requested message type. <br /><br />Please contact Support.',
    'Relay Error',
  ],
  ['not JSON', next => next.answer('<html>'), unknownError, 'Communication Error'],
  ['cut off halfway', next => next.cut('during'), unknownError, 'Communication Error'],
  ['never sent', next => next.cut('after'), unknownError, 'Communication Error'],
  ['an HTTP error', next => next.fail(500), `500 - ${serverFault}`, 'Communication Error'],
  [
    'an HTTP error with an empty message',
    next => next.fail(502, '{"Message":""}'),
    `502 - ${serverFault}`,
    'Communication Error',
  ],
  [
    'an HTTP error with a known meaning',
    next => next.fail(401),
    '401 - Invalid token provided. <br /><br />Try logging in again.',
    'Communication Error',
  ],
  [
    'an HTTP error with a message',
    next => next.fail(401, '{"Message":"Device <removed>."}'),
    '401 - Device <removed>. Try logging in again.',
    'Communication Error',
    '401 - Device <removed>. Try logging in again.',
  ],
  ['an HTTP error with a text', next => next.fail(400, 'Too long'), '400 - Too long', 'Communication Error'],
  [
    'an HTTP error with megabytes of text',
    next => next.fail(400, 'a'.repeat(3_000_000)),
    `400 - ${'a'.repeat(2000)}`,
    'Communication Error',
  ],
  [
    "a proxy's page",
    next => next.fail(503, '<html>style: none</html>'),
    "503 - Couldn't reach Brimley. <br /><br />The service may be temporarily down for maintenance.",
    'Communication Error',
  ],
];

it.each(outcomes)('handles a reply that is %s', async (_, plan, rejection, title, shown = rejection) => {
  plan(server.next(Endpoint.getCompanies));
  const call = relay.call(Endpoint.getCompanies);
  if (rejection === undefined) {
    expect(await call).toBeInstanceOf(Object);
    expect([toasts(), await logged()]).toEqual([[], []]);
    return;
  }
  await expect(call).rejects.toMatchObject({ message: rejection });
  expect(toasts()).toEqual([[title, shown]]);
  expect(await logged()).toMatchObject([
    { requestType: 2, url: `${server.url}/relay/3/api/devicemessages/postonpremise/2/` },
  ]);
});

it('logs failures without showing them if requested, unless the user is waiting for the result', async () => {
  for (const endpoint of [Endpoint.getCompanies, Endpoint.deviceActivation, Endpoint.sendTestNotification]) {
    server.next(endpoint).fail(500);
    await expect(relay.call(endpoint, {}, { suppressErrors: true })).rejects.toThrow('500 - ');
  }
  expect(toasts()).toHaveLength(2);
  expect(await logged()).toHaveLength(3);
});

it('logs a failure for the company that was current when the request was sent', async () => {
  const companies = await openCompanies();
  const [first, second] = companies.companies() as [Company, Company];
  const { promise: reply, resolve: send } = Promise.withResolvers<void>();
  server.next(Endpoint.getCompanies).fail(500).delay(reply);
  const call = relay.call(Endpoint.getCompanies);
  await vi.waitUntil(() => server.requests.length);
  companies.setCurrentCompany(second);
  send();
  await expect(call).rejects.toThrow();
  expect(await database.executeSQL('SELECT companyUuid FROM RelayError')).toEqual([{ companyUuid: first.uuid }]);
});

it.each([
  ['reply', (next: NextReply) => next],
  ['error', (next: NextReply) => next.fail(500)],
])('neither shows nor logs the %s to a request of a user who has signed out', async (_, plan) => {
  const { promise: signIn, resolve: complete } = Promise.withResolvers<void>();
  plan(server.next(Endpoint.getCompanies)).delay(signIn);
  const call = relay.call(Endpoint.getCompanies);
  await vi.waitUntil(() => server.requests.length);
  identity.mockReturnValue(Object.assign(new Identity(), { accessToken: 'of somebody else' }));
  complete();
  await expect(call).rejects.toBeInstanceOf(ReportedError);
  expect([toasts(), await logged()]).toEqual([[], []]);
});

const refusal = ({ statusMessage }: RelayReply) => decipherErrorMessage(statusMessage);

it.each([
  ['with a success', { statusCode: 0, entryId: 7 }, undefined],
  ['without any status', { entryId: 7 }, LostReply],
  ['without a body', '', LostReply],
  ['with a refusal', { statusCode: 1, statusMessage: 'String=Too <late>' }, Refusal],
])('handles a reply %s to an action that must be confirmed', async (_, given, Failure) => {
  server.next(Endpoint.diaryPerformAction).answer(given);
  const outcome = await relay.perform(Endpoint.diaryPerformAction, {}).catch((error: unknown) => error);
  if (!Failure) return expect(outcome).toEqual(given);
  expect(outcome).toBeInstanceOf(Failure);
  expect(outcome).toMatchObject({ title: 'Server Error', details: refusal(given as RelayReply) });
});

it('sends nothing and logs nothing without a connection', async () => {
  isConnected.mockResolvedValue(false);
  await expect(relay.call(Endpoint.getCompanies)).rejects.toThrow('No network connection');
  await expect(relay.call(Endpoint.getCompanies, {}, { suppressErrors: true })).rejects.toThrow();
  expect(toasts()).toEqual([['Offline', "There doesn't seem to be a usable network connection."]]);
  expect([server.requests, await logged()]).toEqual([[], []]);
});

it('sends requests to their address with the token, and logs neither token nor body', async () => {
  await relay.call(Endpoint.whoAmI, { companyId: 1 });
  await relay.call(Endpoint.registerPushToken, { PushToken: 'push' });
  await relay.call(Endpoint.sendTestNotification, { includeButtons: true });
  await relay.call(Endpoint.sendTestNotification);
  expect(server.requests.map(({ url }) => url.replace('/relay/3/api/', ''))).toEqual([
    'devicemessages/postonpremise/9/',
    'devicepush/registertoken',
    'devicepush/pokeself?includeButtons=true',
    'devicepush/pokeself',
  ]);
  expect(server.faults).toEqual([]);
  const lines = (vi.mocked(console.log).mock.calls.flat() as string[]).filter(line => line.startsWith('RELAY SVC'));
  expect(lines).toHaveLength(8);
  expect(lines[0]).toBe(
    `RELAY SVC: Making POST request to endpoint "whoAmI" (${server.url}/relay/3/api/devicemessages/postonpremise/9/)...`,
  );
  expect(lines.filter(line => !/endpoint "\w+" \(\S+\)\.{3}$|: Response received!$/.test(line))).toEqual([]);
});

it.each([null, Object.assign(new Identity(), { relayChannel: 'evil.example/' })])(
  'uses channel 0 and an empty token if there is no valid identity',
  async nobody => {
    identity.mockReturnValue(nobody);
    await expect(relay.call(Endpoint.getCompanies)).rejects.toThrow('401 - Invalid token');
    expect(server.requests).toMatchObject([{ channel: 0, headers: { authorization: 'Bearer' } }]);
  },
);

it('requests the version without showing errors', async () => {
  expect(await relay.checkInstanceVersion()).toBe('27.1.35');
  server.next(Endpoint.versionCheck).refuse('No');
  server.next(Endpoint.versionCheck).answer({ statusCode: 1, version: '1' });
  server.next(Endpoint.versionCheck).answer({ DispatchCode: 0, statusCode: 0, version: {} });
  server.next(Endpoint.versionCheck).cut('before');
  for (let i = 0; i < 4; i++) expect(await relay.checkInstanceVersion()).toBeNull();
  server.next(Endpoint.versionCheck).answer({ DispatchCode: 0, statusCode: 0, version: 27.1 });
  expect(await relay.checkInstanceVersion()).toBe('27.1');
  expect(error).not.toHaveBeenCalled();
});

it.each([
  [null, 'Request was not handled by Relay.'],
  ['a\nComments=No <stock>. Native error\nb', 'No &lt;stock&gt;. Native error'],
  ['String=Over the limit\r\nby 5\r\npounds\nString=more', 'Over the limit. by 5pounds'],
  ['String=Locked. Native error 12', 'Locked. '],
  ['Native error 12', "The server didn't return any more information"],
  [
    'The currently logged on user has insufficient rights to update the database',
    'The Brimley Server is part way through a database upgrade. <br /> <br />Please try again later.',
  ],
])('reads the message in %j', (statusMessage, said) => {
  expect(String(decipherErrorMessage(statusMessage, true))).toBe(said);
  const labelled = said.startsWith("The server didn't") ? said : `<strong>The request failed because:</strong> ${said}`;
  expect(String(decipherErrorMessage(statusMessage))).toBe(labelled);
});
