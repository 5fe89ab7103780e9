import { TestBed } from '@angular/core/testing';
import { provideToasts } from '../../../testing/toasts';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { Push } from '../../platform/push';
import type { PushListener, PushSubscription } from '../../platform/push-service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloRelayService } from '../relay/marlo-relay.service';
import { MarloNotificationService } from './marlo-notification.service';

const off: PushSubscription = { isSubscribed: false, subscriberId: null };
const on: PushSubscription = { isSubscribed: true, subscriberId: 'phone' };
const push = { setUp: vi.fn(), enable: vi.fn(), disable: vi.fn(), state: vi.fn() };
const identity = vi.fn();
const editIfStillSignedIn = vi.fn();
const call = vi.fn();
const error = vi.fn();
let notifications: MarloNotificationService;
let listener: PushListener;

beforeEach(async () => {
  vi.resetAllMocks();
  push.setUp.mockImplementation((_, given: PushListener) => void (listener = given));
  push.state.mockResolvedValue({ hasPermission: true, isDisabled: false, ...on });
  identity.mockReturnValue({ accessToken: 'token', pushToken: 'phone' });
  call.mockResolvedValue({ StatusCode: 0 });
  TestBed.configureTestingModule({
    providers: [
      { provide: Push, useValue: push },
      { provide: MarloIdentityService, useValue: { identity, editIfStillSignedIn } },
      { provide: MarloRelayService, useValue: { call } },
      provideToasts({ error }),
    ],
  });
  notifications = TestBed.inject(MarloNotificationService);
  await notifications.start();
});

const registrations = () => call.mock.calls.filter(([endpoint]) => endpoint === Endpoint.registerPushToken);
const titles = () => error.mock.calls.map(([title]) => title as string);
const settled = () => new Promise(resolve => setTimeout(resolve));

it('sets up the push service once per run', async () => {
  await notifications.start();
  expect(push.setUp).toHaveBeenCalledTimes(1);
});

it('registers a device of an older version at every start-up until the user turns notifications off', async () => {
  expect(registrations()).toEqual([]);
  const user = { accessToken: 'token', pushNotificationsEnabled: true };
  identity.mockReturnValue(user);
  editIfStillSignedIn.mockImplementation((_, change: (draft: object) => void) => change(user));
  for (const count of [1, 2]) {
    await notifications.start();
    await vi.waitFor(() => expect(registrations()).toHaveLength(count));
  }
  await notifications.unsubscribe();
  await notifications.start();
  await settled();
  expect(registrations()).toHaveLength(2);
});

it.each([
  { order: 'before', change: () => push.enable.mockImplementation(() => listener.subscriptionChanged(off, on)) },
  { order: 'after', change: () => void setTimeout(() => listener.subscriptionChanged(off, on), 5) },
])('registers once when the subscription changes $order the registration', async ({ change }) => {
  call.mockResolvedValue({ StatusCode: 1 });
  change();
  notifications.subscribe();
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(registrations()).toEqual([[Endpoint.registerPushToken, { PushToken: 'phone' }, { suppressErrors: true }]]);
  expect(titles()).toEqual(['Something went wrong...']);

  call.mockResolvedValue({ StatusCode: 0 });
  notifications.subscribe();
  await settled();
  expect(registrations()).toHaveLength(2);
  expect(titles()).toHaveLength(1);
});

it('shows an error if the system blocks notifications, and registers when it allows them', async () => {
  push.state.mockResolvedValue({ hasPermission: false, isDisabled: true, ...off });
  notifications.subscribe(true);
  await settled();
  expect([titles(), registrations()]).toEqual([['An Error Occurred'], []]);
  call.mockRejectedValue(new Error('offline'));
  vi.spyOn(console, 'error').mockReturnValue();
  listener.subscriptionChanged(off, on);
  listener.subscriptionChanged(on, off);
  await settled();
  expect([titles(), registrations()]).toMatchObject([['An Error Occurred'], [{}]]);
});

it('does nothing if no user is signed in', async () => {
  identity.mockReturnValue(null);
  notifications.subscribe();
  await settled();
  expect(await notifications.unsubscribe()).toBe(false);
  expect([titles(), call.mock.calls, push.disable.mock.calls]).toEqual([[], [], []]);
});
