import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { openAppDatabase } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { ScreenLock } from '../../platform/screen-lock';
import { Company } from '../../services/account/company';
import { CompanyDownload } from '../../services/account/company-download';
import { Identity, identityTable } from '../../services/account/identity';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloWhoAmIService } from '../../services/account/marlo-who-am-i.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { StartUp } from '../../services/app/start-up';
import { MarloNotificationService } from '../../services/notifications/marlo-notification.service';
import { type MarloDatabaseService } from '../../services/database/marlo-database.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { Contract } from '../../services/reference/contract';
import { Employee } from '../../services/reference/employee';
import { MarloContractService } from '../../services/reference/marlo-contract.service';
import { MarloEmployeeService } from '../../services/reference/marlo-employee.service';
import { MarloRelayService } from '../../services/relay/marlo-relay.service';
import { HomePage } from './home.page';

const checkInstanceVersion = vi.fn<() => Promise<string | null>>();
const isSet = vi.fn<() => Promise<boolean>>();
const getOneByStaffReference = vi.fn<() => Promise<Employee | null>>();
const getOne = vi.fn<() => Promise<Contract | null>>();
let fixture: ComponentFixture<HomePage>;
let database: MarloDatabaseService;
let app: MarloAppService;

beforeEach(async () => {
  checkInstanceVersion.mockReset().mockResolvedValue(null);
  isSet.mockReset().mockResolvedValue(true);
  getOneByStaffReference.mockReset().mockResolvedValue(null);
  getOne.mockReset().mockResolvedValue(null);
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      { provide: MarloRelayService, useValue: { checkInstanceVersion } },
      { provide: MarloWhoAmIService, useValue: { refresh: () => Promise.resolve() } },
      { provide: CompanyDownload, useValue: { refresh: () => Promise.resolve(false) } },
      { provide: ScreenLock, useValue: { isSet } },
      { provide: MarloEmployeeService, useValue: { getOneByStaffReference } },
      { provide: MarloContractService, useValue: { getOne } },
    ],
  });
  database = await openAppDatabase();
  app = TestBed.inject(MarloAppService);
  vi.spyOn(TestBed.inject(MarloNotificationService), 'start').mockResolvedValue();
  await app.init();
  fixture = TestBed.createComponent(HomePage);
});

const everyRight = {
  contractEnquiriesEnabled: true,
  purchaseDeliveriesEnabled: true,
  purchaseOrdersEnabled: true,
  timeSheetsEnabled: true,
  approvalsEnabled: true,
  diaryEnabled: true,
  opportunitiesEnabled: true,
  tasksEnabled: true,
};

async function signIn(user: Partial<Identity> = {}): Promise<void> {
  const accessToken = database.encryptToken('a token');
  const identity = { accessToken, brimleyUserId: 'swhitmore', instanceVersion: '27.1.35', ...user };
  await database.executeSQL('DELETE FROM Identity');
  await database.executeTogether(identityTable.replace([Object.assign(new Identity(), identity)]));
}

async function choose(company: Partial<Company> = {}): Promise<void> {
  await TestBed.inject(MarloCompanyService).saveAll([
    Object.assign(new Company(), { uuid: 'a', name: 'Whitmore & Sons', enterTimeSheets: 1, ...company }),
  ]);
  app.editAppSettings(settings => void (settings.selectedCompanyUuid = 'a'));
  await app.saveAppSettings();
}

async function visit(): Promise<void> {
  await TestBed.inject(StartUp).run();
  await fixture.whenStable();
}

const texts = (selector: string) =>
  [...(fixture.nativeElement as HTMLElement).querySelectorAll(selector)].map(({ textContent }) => textContent.trim());
/** The titles of the groups, each followed by its items. Disabled items are in brackets. */
const menu = () =>
  [...(fixture.nativeElement as HTMLElement).querySelectorAll('.menu :is(ion-list-header, ion-item)')]
    .map(row => {
      const text = (row.querySelector('h2') ?? row).textContent.trim();
      return (row as HTMLIonItemElement).disabled ? `(${text})` : text;
    })
    .join(', ');
const settings = () => texts('.settings :is(ion-label, ion-note)').join(', ');

it('welcomes a new user and offers nothing else', async () => {
  await visit();
  expect(texts('ion-card-title')).toEqual(['Welcome!']);
  expect(texts('ion-list')).toEqual([]);
  expect(checkInstanceVersion).not.toHaveBeenCalled();
});

const outbound = 'Outbound, Outbox, Sent Items';
const enquiry = 'Contract Enquiry, Contract Enquiry';
const tasks = 'Project Tasks, My Diary, Opportunities, Quotations, Contracts';
const orders = 'Order Processing, Purchase Orders, Record Delivery, Off-Hire Plant';
const approvals = 'Document Approval, Document List';
const labour = 'Labour Management, Time Sheets';

it.each([
  { version: '27.1.35', menu: [tasks, approvals, labour, orders, enquiry, outbound] },
  {
    version: '26.0.59',
    menu: ['Project Tasks, My Diary, Opportunities', approvals, labour, orders, enquiry, outbound],
  },
  { version: '26.0.58', menu: [approvals, labour, orders, enquiry, outbound] },
  { version: '25.0.0', menu: [labour, orders, enquiry, outbound] },
  { version: '23.9.9', menu: [labour, orders, outbound] },
  { version: '22.0.0', menu: [labour, 'Order Processing, Record Delivery, Off-Hire Plant', outbound] },
  { version: '21.2.12', menu: ['Order Processing, Record Delivery, Off-Hire Plant', outbound] },
  { version: '21.2.11', menu: ['Order Processing, Record Delivery', outbound] },
])(
  'shows a user with all rights the menu that version $version of the back office supports',
  async ({ version, menu: expected }) => {
    await signIn({ ...everyRight, instanceVersion: version });
    await choose();
    await visit();
    expect(menu()).toBe(expected.join(', '));
  },
);

it.each([
  { right: 'diaryEnabled', menu: 'Project Tasks, My Diary' },
  { right: 'opportunitiesEnabled', menu: 'Project Tasks, Opportunities' },
  { right: 'tasksEnabled', menu: 'Project Tasks, Quotations, Contracts' },
  { right: 'approvalsEnabled', menu: approvals },
  { right: 'timeSheetsEnabled', menu: `${labour}, ${outbound}` },
  { right: 'purchaseOrdersEnabled', menu: `Order Processing, Purchase Orders, ${outbound}` },
  { right: 'purchaseDeliveriesEnabled', menu: `Order Processing, Record Delivery, Off-Hire Plant, ${outbound}` },
  { right: 'contractEnquiriesEnabled', menu: `${enquiry}, ${outbound}` },
])('shows the menu for a user with no other right than $right', async ({ right, menu: expected }) => {
  await signIn({ [right]: true });
  await choose();
  await visit();
  expect(menu()).toBe(expected);
});

it('disables what the company does not allow, and shows a short menu until a company is chosen', async () => {
  await signIn(everyRight);
  await visit();
  expect(menu()).toBe(`Order Processing, Record Delivery, ${outbound}`);
  expect(settings()).toBe('Company, Please choose..., User, swhitmore, App Settings');
  await choose({ enterTimeSheets: 2 });
  await visit();
  expect(menu()).toContain('Labour Management, (Time Sheets)');
  expect(texts('ion-item[disabled] p, .item-disabled p')).toEqual(['Unavailable for this Company']);
});

it('hides most of the menu from a locked account until it is unlocked', async () => {
  await signIn(everyRight);
  await choose();
  getOneByStaffReference.mockResolvedValue(Object.assign(new Employee(), { name: 'Sarah', accountOnHold: true }));
  await visit();
  expect(menu()).toBe(`${enquiry}, ${outbound}`);
  expect(texts('.locked h2')).toEqual(['Your account appears to be locked.']);
  expect(settings()).toBe('Company, Whitmore & Sons, User, Sarah, App Settings');

  getOneByStaffReference.mockResolvedValue(null);
  await visit();
  expect(texts('.locked')).toEqual([]);
  expect(menu()).toContain('Project Tasks');
});

it('blocks a device without a screen lock until it has one', async () => {
  await signIn({ ...everyRight, mobileEnhancedSecurity: true });
  isSet.mockRejectedValue(new Error('cannot tell'));
  await visit();
  expect([texts('ion-card-title'), texts('ion-list')]).toEqual([['Device Not Secure'], []]);
  isSet.mockResolvedValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.waitFor(() => expect([texts('ion-card-title'), menu()]).toEqual([[], expect.stringContaining('Outbox')]));
});

it('shows the default contract, and still shows the menu if it cannot be read', async () => {
  const error = vi.spyOn(TestBed.inject(MarloToastsService), 'error').mockReturnValue();
  await signIn(everyRight);
  await choose({ defaultContractId: 'c' });
  await visit();
  expect(settings()).toContain('Default Contract, Always Ask');
  getOne.mockResolvedValue(Object.assign(new Contract(), { displayText: 'Q1042' }));
  await visit();
  expect(settings()).toContain('Default Contract, Q1042');
  getOne.mockRejectedValue(new Error('no such table: Contract'));
  await visit();
  expect(error).toHaveBeenCalledWith('Something Went Wrong', 'no such table: Contract');
  expect(menu()).toContain('Project Tasks');
});

it('says that the app could not start, and tries again', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(TestBed.inject(MarloToastsService), 'error').mockReturnValue();
  vi.spyOn(TestBed.inject(MarloIdentityService), 'init').mockRejectedValueOnce(new Error('disk full'));
  await visit();
  expect(texts('ion-card-title')[0]).toBe('Brimley could not start');
  (fixture.nativeElement as HTMLElement).querySelector('ion-button')!.click();
  await vi.waitFor(() => expect(texts('ion-card-title')).toEqual(['Welcome!']));
});

describe('the version of the back office', () => {
  const stored = async () => (await database.executeSQL('SELECT instanceVersion FROM Identity'))[0]!['instanceVersion'];

  it('is requested once per run in the background, and updates the menu', async () => {
    let answer!: (version: string) => void;
    checkInstanceVersion.mockReturnValueOnce(new Promise(resolve => (answer = resolve)));
    await signIn({ ...everyRight, instanceVersion: '26.0.59' });
    await choose();
    await visit();
    await visit();
    answer('27.1.35');
    await vi.waitFor(async () => expect(await stored()).toBe('27.1.35'));
    await fixture.whenStable();
    expect(menu()).toContain(tasks);
    await visit();
    expect(checkInstanceVersion).toHaveBeenCalledTimes(1);
  });

  it('is requested again as long as it is unknown', async () => {
    await signIn({ ...everyRight, instanceVersion: '0.0.0' });
    await choose();
    await visit();
    expect(menu()).toBe(`Order Processing, Record Delivery, ${outbound}`);
    checkInstanceVersion.mockResolvedValue('25.0.1');
    await visit();
    await vi.waitFor(() => expect(menu()).toContain(approvals));
    await visit();
    expect(checkInstanceVersion).toHaveBeenCalledTimes(2);
  });

  it('is ignored if another user has signed in since the request', async () => {
    let answer!: (version: string) => void;
    checkInstanceVersion.mockReturnValueOnce(new Promise(resolve => (answer = resolve)));
    await signIn();
    await visit();
    await signIn({ accessToken: database.encryptToken('another') });
    await TestBed.inject(MarloIdentityService).init();
    answer('99.0.0');
    await new Promise(resolve => setTimeout(resolve, 10));
    expect(await database.executeSQL('SELECT instanceVersion FROM Identity')).toEqual([{ instanceVersion: '27.1.35' }]);
  });
});
