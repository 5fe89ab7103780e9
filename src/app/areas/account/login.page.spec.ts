import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import type { NextReply } from '../../../../back-office/next-reply.ts';
import { Office } from '../../../../back-office/office.ts';
import { type PracticeServer, startPracticeServer } from '../../../../back-office/server.ts';
import { environment } from '../../../environments/environment';
import { openAppDatabase } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { ApprovalActionType } from '../../infrastructure/enums/approvals';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { Network } from '../../platform/network';
import { Identity } from '../../services/account/identity';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { PageLock } from '../../services/app/page-lock';
import { MarloNotificationService } from '../../services/notifications/marlo-notification.service';
import type { MarloDatabaseService } from '../../services/database/marlo-database.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { LoginPage } from './login.page';

const relayAddress = environment.relayAddress;
const [sarah, tom] = new Office().users;
const navigateBack = vi.fn();
let server: PracticeServer;
let database: MarloDatabaseService;
let page: ComponentFixture<LoginPage>;

beforeEach(async () => {
  server = await startPracticeServer();
  environment.relayAddress = server.url + relayAddress;
  navigateBack.mockReset();
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      { provide: Network, useValue: { isConnected: () => Promise.resolve(true) } },
      { provide: NavController, useValue: { navigateBack } },
    ],
  });
  vi.spyOn(TestBed.inject(MarloNotificationService), 'subscribe').mockReturnValue();
  database = await openAppDatabase();
});

afterEach(async () => {
  await server.close();
  environment.relayAddress = relayAddress;
});

const find = (selector: string) => (page.nativeElement as HTMLElement).querySelector<HTMLElement>(selector);
const until = <T>(condition: () => T) => vi.waitUntil(() => page.whenStable().then(condition), { interval: 10 });
/** Waits until the attempt has succeeded or failed. */
const end = () => until(() => !find('ion-spinner'));

async function open(): Promise<void> {
  await TestBed.inject(MarloIdentityService).init();
  page = TestBed.createComponent(LoginPage);
  page.componentInstance.ionViewDidEnter();
  await until(() => find('form, ion-card'));
}

async function signIn(userName = 'sarah', password = 'hard-hat-1'): Promise<void> {
  [userName, password].forEach((value, i) => {
    const input = (page.nativeElement as HTMLElement).querySelectorAll('ion-input')[i]!;
    input.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
  });
  await page.whenStable();
  find('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
  await page.whenStable();
}

/** Waits for the opening animation of an overlay, during which it can't be closed. */
const shown = () => new Promise(resolve => setTimeout(resolve, 100));

async function press(name: string): Promise<void> {
  const button = await until(() =>
    [...document.querySelectorAll<HTMLElement>('ion-alert button')].find(({ textContent }) => textContent === name),
  );
  await shown();
  const alert = button.closest('ion-alert')!;
  button.click();
  await until(() => !alert.isConnected);
}

function watchToasts() {
  const error = vi.spyOn(TestBed.inject(MarloToastsService), 'error').mockReturnValue();
  return () => error.mock.calls.map(([title]) => title);
}

async function stored() {
  const [counts] = await database.executeSQL(
    'SELECT (SELECT COUNT(*) FROM NewPurchaseOrder) AS orders, (SELECT COUNT(*) FROM Company) AS companies',
  );
  return { ...counts, userId: (await TestBed.inject(MarloIdentityService).getOne())?.userId };
}

it('sends the first requests to the relay channel of the user, even if its number arrives as text', async () => {
  const { token } = server.office.signIn(tom!);
  server.next(Endpoint.deviceActivation).answer({ StatusCode: 0, Token: token, UserId: tom!.id, RelayChannel: '3' });
  await open();
  await signIn('tom');
  await until(() => navigateBack.mock.calls.length);
  expect(server.faults).toEqual([]);
});

it('signs in, asks for the company and goes home', async () => {
  const identities = TestBed.inject(MarloIdentityService);
  const subscribe = vi.spyOn(TestBed.inject(MarloNotificationService), 'subscribe').mockImplementation(() => {
    expect(identities.identity()!.userId).toBe(sarah!.id);
  });
  await open();
  await signIn('sarah', ' hard-hat.1é');
  await press('Confirm');
  await until(() => navigateBack.mock.calls.length);

  expect(server.faults).toEqual([]);
  expect(subscribe).toHaveBeenCalledExactlyOnceWith(true);
  const [settings] = await database.executeSQL('SELECT selectedCompanyUuid FROM AppSetting');
  expect(settings!['selectedCompanyUuid']).toBe(TestBed.inject(MarloCompanyService).companies()[0]!.uuid);
  expect(await identities.getOne()).toMatchObject({
    userId: sarah!.id,
    brimleyUserId: 'swhitmore',
    instanceVersion: '27.1.35',
    relayChannel: 3,
    diaryEnabled: true,
  });
});

describe('with an unsent order', () => {
  const everything = { userId: tom!.id, orders: 1, companies: 0 };

  beforeEach(async () => {
    const accessToken = database.encryptToken(server.office.signIn(server.office.users[1]!).token);
    const instanceUri = 'https://brimley.aldercote.example';
    const identity = { accessToken, userId: tom!.id, relayChannel: 3, customerNumber: 'ALD001', instanceUri };
    await TestBed.inject(MarloIdentityService).save(Object.assign(new Identity(), identity));
    await database.executeSQL("INSERT INTO NewPurchaseOrder (uuid, companyUuid) VALUES ('order', 'company')");
  });

  const activation = () => server.next(Endpoint.deviceActivation);

  it.each<[string, () => unknown, string[]]>([
    ['is refused', () => activation().answer({ StatusCode: 3 }), ['Login Failed']],
    ['gets no answer', () => activation().cut('after'), ['Communication Error']],
    ['gets an empty answer', () => activation().answer(''), ['Login Failed']],
    [
      'gets a token that cannot be encrypted',
      () => vi.spyOn(database, 'encryptToken').mockReturnValue(''),
      ['Fatal Exception'],
    ],
    [
      'is abandoned',
      () =>
        activation().delay(until(() => server.requests.length).then(() => TestBed.inject(Router).navigateByUrl('/'))),
      [],
    ],
  ])('a sign-in that %s deletes nothing', async (_, plan, told) => {
    const toasts = watchToasts();
    await open();
    plan();
    await signIn();
    await press('Switch');
    await end();
    expect([await stored(), toasts()]).toEqual([everything, told]);
  });

  it('keeps the order if the same user signs in again, also after an attempt that could not be stored', async () => {
    watchToasts();
    await open();
    vi.spyOn(TestBed.inject(MarloIdentityService), 'save').mockRejectedValueOnce(new Error('disk full'));
    await signIn('tom', 'hard-hat-2');
    await press('Switch');
    await end();
    await signIn('tom', 'hard-hat-2');
    await until(() => navigateBack.mock.calls.length);
    expect(await stored()).toEqual({ userId: tom!.id, orders: 1, companies: 1 });
  });

  it('deletes the order if the same user agrees to change the server', async () => {
    await database.executeSQL("UPDATE Identity SET instanceUri = 'https://training.aldercote.example'");
    await open();
    await signIn('tom', 'hard-hat-2');
    await press('Switch');
    const question = await until(() => document.querySelector('ion-alert'));
    expect(question.message).toContain('1 Purchase Order<');
    await press('Cancel');
    await end();
    expect(await stored()).toEqual(everything);
    await signIn('tom', 'hard-hat-2');
    await press('Delete');
    await until(() => navigateBack.mock.calls.length);
    expect(await stored()).toEqual({ userId: tom!.id, orders: 0, companies: 1 });
  });

  it('asks for confirmation once, and forgets the previous user only after a successful sign-in', async () => {
    const toasts = watchToasts();
    const app = TestBed.inject(MarloAppService);
    app.queueApprovalNotificationAction(ApprovalActionType.reject, {});
    await open();
    await signIn();
    await press('Cancel');
    await end();
    expect([await stored(), server.requests]).toEqual([everything, []]);
    await signIn('sarah', 'wrong');
    await press('Switch');
    await end();
    expect(toasts()).toEqual(['Login Failed']);
    expect(app.outstandingApprovalAction()).not.toBeNull();
    await signIn();
    await press('Confirm');
    expect(await stored()).toEqual({ userId: sarah!.id, orders: 0, companies: 2 });
    expect(app.outstandingApprovalAction()).toBeNull();
  });
});

it.each<[string, Endpoint, (next: NextReply) => unknown, string, { companies: number; isHome: boolean }]>([
  [
    'the request for the rights fails',
    Endpoint.whoAmI,
    next => next.fail(500),
    'Communication Error',
    { companies: 0, isHome: false },
  ],
  [
    'the reply has no rights',
    Endpoint.whoAmI,
    next => next.answer({ statusCode: 0 }),
    'Server Error',
    { companies: 0, isHome: false },
  ],
  [
    'the request for the version is refused',
    Endpoint.versionCheck,
    next => next.refuse('No'),
    'Server Error',
    { companies: 1, isHome: true },
  ],
  [
    'the request for the companies fails',
    Endpoint.getCompanies,
    next => next.cut('during'),
    'Communication Error',
    { companies: 0, isHome: false },
  ],
  [
    'the list of companies is invalid',
    Endpoint.getCompanies,
    next => next.answer({ DispatchCode: 0, statusCode: 0, companies: [null] }),
    'Server Error',
    { companies: 0, isHome: false },
  ],
  [
    'the list of companies is empty',
    Endpoint.getCompanies,
    next => next.answer({ DispatchCode: 0, statusCode: 0, companies: [] }),
    'No Companies',
    { companies: 0, isHome: true },
  ],
])('shows a new user one error and continues if %s', async (_, endpoint, plan, title, { companies, isHome }) => {
  const toasts = watchToasts();
  plan(server.next(endpoint));
  await open();
  await signIn('tom', 'hard-hat-2');
  await end();
  expect([await stored(), toasts()]).toEqual([{ userId: tom!.id, orders: 0, companies }, [title]]);
  expect([navigateBack.mock.calls.length > 0, TestBed.inject(PageLock).isLocked()]).toEqual([isHome, false]);
});
