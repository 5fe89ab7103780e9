import { Capacitor } from '@capacitor/core';
import { type PracticeServer, startPracticeServer } from '../../../back-office/server.ts';
import { Endpoint } from '../infrastructure/enums/endpoint';
import { Http, HttpFailure } from './http';

let server: PracticeServer;
const post = () =>
  new Http().post(
    `${server.url}/relay/0/api/devicemessages/postonpremise/2/`,
    { price: 0.1 },
    { 'Content-Type': 'application/json' },
  );

beforeEach(async () => {
  server = await startPracticeServer();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await server.close();
});

describe.each([
  ['a browser', false],
  ['a phone, whose plug-in returns parsed JSON', true],
])('on %s', (_, isPhone) => {
  beforeEach(() => void vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(isPhone));

  it('sends JSON and returns the reply', async () => {
    const reply = { name: 'Smith', limit: 0.1 };
    server.next(Endpoint.getCompanies).answer(reply);
    expect(await post()).toEqual({ status: 200, data: isPhone ? reply : JSON.stringify(reply) });
    expect(server.requests[0]!.body).toEqual({ price: 0.1 });
  });

  it('fails with the status and body of the reply, or with neither if there is none', async () => {
    server.next(Endpoint.getCompanies).fail(400, '{"Message":"No"}');
    server.next(Endpoint.getCompanies).cut('before');
    await expect(post()).rejects.toEqual(new HttpFailure(400, '{"Message":"No"}'));
    await expect(post()).rejects.toEqual(new HttpFailure(undefined, ''));
  });
});

it('times out if the server does not reply', async () => {
  const { timeout } = AbortSignal;
  vi.spyOn(AbortSignal, 'timeout').mockImplementation(() => timeout.call(AbortSignal, 50));
  server.next(Endpoint.getCompanies).delay(500);
  await expect(post()).rejects.toEqual(new HttpFailure(408, ''));
});
