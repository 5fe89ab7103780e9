import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular';
import { environment } from '../../../environments/environment';
import { openAppDatabase } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { provideToasts } from '../../../testing/toasts';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { Clipboard } from '../../platform/clipboard';
import { Dialler } from '../../platform/dialler';
import { Mail, type MailMessage } from '../../platform/mail';
import { Company } from '../../services/account/company';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloRelayErrorService } from '../../services/relay/marlo-relay-error.service';
import { RelayErrorsPage } from './relay-errors.page';

const mail = {
  takesHtml: true,
  canSend: vi.fn(),
  hasAccount: vi.fn(),
  compose: vi.fn<(message: MailMessage) => void>(),
};
const copy = vi.fn();
const call = vi.fn();
const error = vi.fn();
const [callButton, writeButton] = ['ion-footer ion-button:first-child', 'ion-footer ion-button:last-child'];
let page: ComponentFixture<RelayErrorsPage>;
let system: 'ios' | 'android';

beforeEach(async () => {
  system = 'ios';
  [mail.canSend, mail.hasAccount, mail.compose, copy, call, error].forEach(mock =>
    mock.mockReset().mockResolvedValue(true),
  );
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      { provide: Mail, useValue: mail },
      { provide: Dialler, useValue: { call } },
      { provide: Clipboard, useValue: { copy } },
      provideToasts({ error, success: vi.fn() }),
    ],
  });
  vi.spyOn(TestBed.inject(Platform), 'is').mockImplementation(name => name === system);
  await openAppDatabase();
  TestBed.inject(MarloCompanyService).setCurrentCompany(Object.assign(new Company(), { name: 'Alpha' }));
  const errors = TestBed.inject(MarloRelayErrorService);
  await errors.logWithUrl('Comments=First <b>', 'url', Endpoint.getCompanies);
  await errors.logWithUrl('Second', 'url', Endpoint.whoAmI);
  page = TestBed.createComponent(RelayErrorsPage);
  await until(() => texts('h2').length);
});

const element = () => page.nativeElement as HTMLElement;
const texts = (selector: string) => [...element().querySelectorAll(selector)].map(({ textContent }) => textContent);
const until = <T>(condition: () => T) => vi.waitUntil(() => page.whenStable().then(condition), { interval: 10 });
const click = (selector: string) => element().querySelector<HTMLElement>(selector)!.click();

async function answer(name: string): Promise<void> {
  const alert = await until(() => document.querySelector('ion-alert'));
  await new Promise(resolve => setTimeout(resolve, 100)); // an alert ignores clicks while it opens
  [...alert.querySelectorAll('button')].find(({ textContent }) => textContent === name)!.click();
  await until(() => !document.querySelector('ion-alert'));
}

it('lists, shows, copies and deletes failures', async () => {
  expect(texts('h2')).toEqual(['Getting User Info', 'Getting Company List']);
  click('ion-item-sliding:last-child ion-item');
  await until(() => document.querySelector('ion-alert .alert-message'));
  expect(document.querySelector('ion-alert .alert-message')!.textContent).toBe('First <b>');
  await answer('Copy');
  expect(copy).toHaveBeenCalledWith('First <b>');

  click('[aria-label=Delete]');
  await answer('Delete');
  await until(() => texts('h2').length === 1);
  expect(await TestBed.inject(MarloRelayErrorService).getAll()).toHaveLength(1);
});

it("composes an e-mail to support that includes the user's comment", async () => {
  click(writeButton);
  await until(() => document.querySelector('ion-alert input'));
  const input = document.querySelector<HTMLInputElement>('ion-alert input')!;
  input.value = 'It stopped';
  input.dispatchEvent(new Event('input'));
  await answer('Continue');
  await until(() => mail.compose.mock.calls.length);
  const [message] = mail.compose.mock.calls[0]!;
  expect(message.to).toBe(environment.supportEmailAddress);
  expect(message.subject).toMatch(/^Error Report: Brimley for \w+$/);
  expect(message.body).toMatch(/Alpha.*It stopped.*Getting User Info.*Getting Company List/s);
});

it.each<[string, typeof system, () => unknown, string | undefined]>([
  ['no mail app', 'ios', () => mail.canSend.mockResolvedValue(false), 'Not Supported'],
  ['no visible mail app', 'android', () => mail.canSend.mockResolvedValue(false), undefined],
  ['no mail account', 'ios', () => mail.hasAccount.mockResolvedValue(false), 'No Account'],
  ['an account check that fails', 'ios', () => mail.hasAccount.mockRejectedValue(new Error()), 'Account Check Failed'],
])('on a device with %s (%s), shows an error or continues', async (_, device, prepare, title) => {
  system = device;
  prepare();
  click(writeButton);
  if (title) await until(() => error.mock.calls[0]?.[0] === title);
  else await answer('Cancel');
  expect(mail.compose).not.toHaveBeenCalled();
});

it('shows an error if no mail app opens', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  mail.compose.mockImplementation(() => {
    throw new Error();
  });
  click(writeButton);
  await answer('Continue');
  await until(() => error.mock.calls[0]?.[0] === 'Not Supported');
});

it('shows an error if the device cannot make calls', async () => {
  call.mockRejectedValue(new Error());
  click(callButton);
  await until(() => error.mock.calls[0]?.[0] === 'Call Failed');
});
