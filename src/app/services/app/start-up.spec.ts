import { TestBed } from '@angular/core/testing';
import { provideToasts } from '../../../testing/toasts';
import { AccountCompletion } from '../account/account-completion';
import { MarloAccessService } from '../account/marlo-access.service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloNotificationService } from '../notifications/marlo-notification.service';
import { MarloAppService } from './marlo-app.service';
import { StartUp } from './start-up';

const done = () => Promise.resolve();
const init = vi.fn<() => Promise<void>>();
const error = vi.fn();
const startPush = vi.fn();
let startUp: StartUp;

beforeEach(() => {
  vi.resetAllMocks();
  init.mockResolvedValue();
  TestBed.configureTestingModule({
    providers: [
      { provide: AccountCompletion, useValue: { run: done } },
      { provide: MarloAccessService, useValue: { testDevice: done } },
      { provide: MarloAppService, useValue: { init } },
      { provide: MarloIdentityService, useValue: { init: done } },
      { provide: MarloNotificationService, useValue: { start: startPush } },
      provideToasts({ error }),
    ],
  });
  startUp = TestBed.inject(StartUp);
});

it('shows an error if it fails, and is not ready until another attempt succeeds', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const ready = vi.fn();
  void startUp.whenReady().then(ready);
  init.mockRejectedValueOnce(new Error('disk full'));
  await Promise.all([startUp.run(), startUp.run()]);
  expect(error.mock.calls).toEqual([['Something Went Wrong', 'disk full']]);
  expect([startUp.state(), ready.mock.calls, startPush.mock.calls]).toEqual(['failed', [], []]);

  await startUp.run();
  expect([startUp.state(), ready.mock.calls.length, startPush.mock.calls.length]).toEqual(['ready', 1, 1]);
});

it('is not ready while it runs again', async () => {
  await startUp.run();
  const loaded = Promise.withResolvers<void>();
  init.mockReturnValueOnce(loaded.promise);
  void startUp.run();
  const ready = vi.fn();
  const waiting = startUp.whenReady().then(ready);
  await new Promise(resolve => setTimeout(resolve));
  expect([startUp.state(), ready.mock.calls]).toEqual(['starting', []]);
  loaded.resolve();
  await waiting;
  expect(startUp.state()).toBe('ready');
});
