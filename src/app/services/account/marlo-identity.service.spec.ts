import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { openAppDatabase } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { AppSettings } from '../app/app-settings';
import { MarloAppService } from '../app/marlo-app.service';
import { type MarloDatabaseService } from '../database/marlo-database.service';
import { Employee } from '../reference/employee';
import { MarloEmployeeService } from '../reference/marlo-employee.service';
import { Company } from './company';
import { Identity } from './identity';
import { MarloCompanyService } from './marlo-company.service';
import { MarloIdentityService } from './marlo-identity.service';

const appSettings = signal(Object.assign(new AppSettings(), { selectedCompanyUuid: 'a' }));
let database: MarloDatabaseService;
let identities: MarloIdentityService;

async function signedIn(change: Partial<Identity> = {}): Promise<Identity> {
  const accessToken = database.encryptToken('a token');
  const identity = Object.assign(new Identity(), { accessToken, brimleyUserId: 'swhitmore', ...change });
  await identities.save(identity);
  return identity;
}

beforeEach(async () => {
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), { provide: MarloAppService, useValue: { appSettings } }],
  });
  database = await openAppDatabase();
  identities = TestBed.inject(MarloIdentityService);
});

it("determines the user's rights in the current company", async () => {
  vi.spyOn(TestBed.inject(MarloEmployeeService), 'getOneByStaffReference').mockResolvedValue(new Employee());
  const companies = TestBed.inject(MarloCompanyService);
  await signedIn({ instanceVersion: '25.0.1', timeSheetsEnabled: true, purchaseOrdersEnabled: true });
  await identities.init();
  expect([identities.accessTokenIsValid(), identities.hasRightTo('timeSheets')]).toEqual([true, true]);
  expect([identities.mayUse('purchaseOrders'), identities.userEmployeeRecord()]).toEqual([false, null]);

  await companies.saveAll([Object.assign(new Company(), { uuid: 'a', enterTimeSheets: 2 })]);
  await identities.init();
  expect([identities.mayUse('purchaseOrders'), identities.mayUse('timeSheets')]).toEqual([true, false]);
  expect(identities.mayUse('approvals')).toBe(false);
  expect(identities.userEmployeeRecord()).not.toBeNull();

  await companies.editCurrentCompany(draft => void (draft.enterTimeSheets = 1));
  expect(identities.mayUse('timeSheets')).toBe(true);
});

it('keeps no data of a deleted user', async () => {
  await signedIn({ timeSheetsEnabled: true });
  await identities.init();
  await database.executeSQL('DELETE FROM Identity');
  await identities.init();
  expect([identities.identity(), identities.accessTokenIsValid(), identities.hasRightTo('timeSheets')]).toEqual([
    null,
    false,
    false,
  ]);
});

it('treats a token that cannot be decrypted as invalid', async () => {
  await signedIn({ accessToken: 'from another device' });
  await identities.init();
  expect(identities.accessTokenIsValid()).toBe(false);
});

describe('a who-am-I reply', () => {
  it('changes the rights, which take effect at the next start-up', async () => {
    await signedIn({ approvalsEnabled: true, pushToken: 'push' });
    await identities.init();
    const currentUserSettings = { staffReference: 'ABC123', name: 'Sarah', diaryEnabled: true };
    expect(await identities.updateWhoAmIDetails({ currentUserSettings })).toBe(true);
    expect(identities.identity()).toEqual(await identities.getOne());
    expect(identities.identity()).toMatchObject({
      brimleyUserId: 'abc123',
      brimleyDisplayName: 'Sarah',
      purchaseDeliveriesEnabled: true,
      approvalsEnabled: false,
      diaryEnabled: true,
      pushToken: 'push',
    });
    expect([identities.hasRightTo('approvals'), identities.hasRightTo('diary')]).toEqual([true, false]);
    await identities.init();
    expect([identities.hasRightTo('approvals'), identities.hasRightTo('diary')]).toEqual([false, true]);
  });

  it.each([
    [{ currentUserSettings: { purchaseDeliveriesEnabled: false } }, true, false],
    [{ currentUserSettings: { purchaseDeliveriesEnabled: null } }, true, true],
    [{}, false, false],
  ])('%j: applied %s, deliveries %s', async (reply, applied, deliveries) => {
    await signedIn();
    expect(await identities.updateWhoAmIDetails(reply)).toBe(applied);
    expect(await identities.getOne()).toMatchObject({
      purchaseDeliveriesEnabled: deliveries,
      brimleyUserId: 'swhitmore',
    });
  });
});

describe('a late reply', () => {
  it('keeps changes that were made in the meantime', async () => {
    const { accessToken } = await signedIn();
    await Promise.all([
      identities.editIfStillSignedIn(accessToken, draft => void (draft.pushToken = 'push')),
      identities.editIfStillSignedIn(accessToken, draft => void (draft.instanceVersion = '27.1.35')),
    ]);
    expect(identities.identity()).toMatchObject({ pushToken: 'push', instanceVersion: '27.1.35' });
    expect(await identities.getOne()).toEqual(identities.identity());
  });

  it('does not restore a user who was deleted by another sign-in', async () => {
    const { accessToken } = await signedIn();
    const late = identities.editIfStillSignedIn(accessToken, draft => void (draft.instanceVersion = '27.1.35'));
    identities.clear();
    await database.executeSQL('DELETE FROM Identity');
    expect(await late).toBe(false);
    expect(await identities.editIfStillSignedIn(accessToken, draft => void (draft.pushToken = 'push'))).toBe(false);
    expect([identities.identity(), await identities.getOne()]).toEqual([null, null]);
  });
});
