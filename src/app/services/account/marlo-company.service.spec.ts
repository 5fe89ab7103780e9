import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { produce } from 'immer';
import { a } from '../../../testing/records';
import { openAppDatabase } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { BrimleyServerVersion } from '../../infrastructure/enums/brimley-server-version';
import { AppSettings } from '../app/app-settings';
import { MarloAppService } from '../app/marlo-app.service';
import { type MarloDatabaseService } from '../database/marlo-database.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { Company } from './company';
import { Identity } from './identity';
import { MarloCompanyService } from './marlo-company.service';

const appSettings = signal(new AppSettings());
let database: MarloDatabaseService;
let companies: MarloCompanyService;

const identityWith = (instanceVersion: string) => a(Identity, { instanceVersion });
const names = async () => (await companies.getAll()).map(({ name }) => name);

beforeEach(async () => {
  const editAppSettings = (change: (draft: AppSettings) => void) => appSettings.update(old => produce(old, change));
  appSettings.set(new AppSettings());
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), { provide: MarloAppService, useValue: { appSettings, editAppSettings } }],
  });
  database = await openAppDatabase();
  companies = TestBed.inject(MarloCompanyService);
});

const gates = Object.keys(BrimleyServerVersion) as (keyof typeof BrimleyServerVersion)[];
const open = () => gates.filter(gate => companies.serverSupports(gate));

it.each([
  ['0.0.0', 0],
  ['21.2.11', 0],
  ['21.2.12', 1],
  ['25.0.16', 6],
  ['25.1.0', 6],
  ['26.5.22', 10],
  ['27.1.35', 12],
  ['27', 12],
  ['', 12],
])('version "%s" supports the first %i features', async (version, count) => {
  companies.init(identityWith(version), await companies.getAll());
  expect(open()).toEqual([]);
  companies.setCurrentCompany(a(Company, {}));
  expect(open()).toEqual(gates.slice(0, count));
  companies.clear();
  expect(open()).toEqual([]);
});

it.each([
  [0, true, true],
  [1, true, false],
  [2, false, false],
] as const)(
  'shows budget warnings %i in purchase orders: %s, in time sheets: %s',
  (showBudgetWarnings, orders, sheets) => {
    expect([companies.showBudgetWarningsPurchaseOrders(), companies.showBudgetWarningsTimeSheets()]).toEqual([
      true,
      true,
    ]);
    companies.setCurrentCompany(a(Company, { showBudgetWarnings }));
    expect([companies.showBudgetWarningsPurchaseOrders(), companies.showBudgetWarningsTimeSheets()]).toEqual([
      orders,
      sheets,
    ]);
  },
);

it('keeps key, default contract and refresh times of a company that is downloaded again', async () => {
  await companies.saveAll([
    a(Company, { uuid: 'a', id: 1, name: 'Alpha', contractsRefreshed: 'today', defaultContractId: 'mine' }),
    a(Company, { uuid: 'b', id: 2, name: 'beta' }),
  ]);
  await companies.saveAll([
    a(Company, { uuid: 'x', id: 1, name: 'alpha' }),
    ...Array.from({ length: 40 }, (_, i) => a(Company, { id: i + 10, name: 'Zeta' })),
  ]);
  const stored = await companies.getAll();
  expect(stored).toHaveLength(41);
  expect(stored.at(-1)).toMatchObject({
    ...{ uuid: 'a', defaultContractId: 'mine', contractsRefreshed: 'today' },
    name: 'alpha', // capitals sort first
  });
  expect(companies.companies()[0]!.uuid).toBe('a');
});

it('gives a company its old key when the back office lists it again', async () => {
  const alpha = { id: 1, companyName: 'Alpha', companyParameters: {} };
  const list = () => [Company.fromServerResponse(alpha)];
  await companies.saveAll(list());
  const [{ uuid }] = companies.companies() as [Company];
  for (const bringBack of [() => companies.saveAll(list()), () => companies.merge([alpha])]) {
    await companies.saveAll([]);
    expect(await companies.getAll()).toEqual([]);
    await bringBack();
    expect(await companies.getAll()).toMatchObject([{ uuid, name: 'Alpha' }]);
  }
});

it('stores all companies or leaves the old ones', async () => {
  await companies.saveAll([a(Company, { id: 1, name: 'Alpha' })]);
  await database.executeSQL('DROP TABLE CompanyLineType');
  vi.spyOn(console, 'error').mockReturnValue();
  await expect(companies.saveAll([a(Company, { id: 2, name: 'Beta' })])).rejects.toThrow();
  expect(await names()).toEqual(['Alpha']);
});

it('selects the remembered company as long as the user has access to it', async () => {
  await companies.saveAll([
    a(Company, { uuid: 'a', id: 1, name: 'Alpha' }),
    a(Company, { uuid: 'b', id: 2, name: 'Beta' }),
  ]);
  companies.init(null, await companies.getAll());
  expect(companies.currentCompany()).toBeUndefined();
  companies.setCurrentCompany(companies.companies()[1]!);
  expect(appSettings().selectedCompanyUuid).toBe('b');
  expect([companies.setCurrentCompanyById(3), companies.setCurrentCompanyById(1)]).toEqual([false, true]);
  expect(companies.currentCompany()!.uuid).toBe('a');
  companies.init(null, await companies.getAll());
  expect(companies.currentCompany()!.uuid).toBe('b'); // switching by id is temporary
  await companies.saveAll([a(Company, { id: 1, name: 'Alpha' })]);
  expect(companies.currentCompany()!.uuid).toBe('b'); // a document may be open there
  companies.init(null, await companies.getAll());
  expect(companies.currentCompany()).toBeUndefined();
});

describe('a change to the current company', () => {
  const stored = async () => (await companies.getAll()).find(({ uuid }) => uuid === 'a');

  beforeEach(async () => {
    await companies.saveAll([a(Company, { uuid: 'a', id: 1, name: 'Alpha' }), a(Company, { uuid: 'b', id: 2 })]);
    companies.setCurrentCompanyById(1);
  });

  it('saves only the changed fields', async () => {
    await database.executeSQL("UPDATE Company SET name = 'Renamed' WHERE uuid = 'a'");
    await Promise.all([
      companies.editCurrentCompany(draft => void (draft.defaultContractId = 'c')),
      companies.editCurrentCompany(draft => void (draft.purchaseOrderAuthLimit = 900)),
    ]);
    expect(await stored()).toMatchObject({ name: 'Renamed', defaultContractId: 'c', purchaseOrderAuthLimit: 900 });
    expect(companies.currentCompany()).toMatchObject({ defaultContractId: 'c', purchaseOrderAuthLimit: 900 });
  });

  it('shows an error if it fails', async () => {
    const error = vi.spyOn(TestBed.inject(MarloToastsService), 'error').mockReturnValue();
    vi.spyOn(console, 'error').mockReturnValue();
    await database.executeSQL('DROP TABLE Company');
    await expect(companies.editCurrentCompany(draft => void (draft.defaultContractId = 'c'))).rejects.toThrow();
    expect(error).toHaveBeenCalledExactlyOnceWith('Internal Error', expect.anything());
    expect(companies.currentCompany()!.defaultContractId).toBeNull();
  });

  it('is stored together with the downloaded list, unless the company has been switched', async () => {
    const asked = companies.currentCompany()!;
    await database.executeSQL('CREATE TABLE List (name TEXT)');
    const list = [{ sql: 'INSERT INTO List VALUES (?)', values: ['Sand'] }];
    await companies.storeDownload(asked, { suppliersRefreshed: 'today' }, list);
    expect([(await stored())!, companies.currentCompany()!].map(company => company.suppliersRefreshed)).toEqual([
      'today',
      'today',
    ]);
    companies.setCurrentCompanyById(2);
    await expect(companies.storeDownload(asked, { sitesRefreshed: 'today' }, list)).rejects.toThrow();
    expect((await stored())!.sitesRefreshed).toBeNull();
    expect(await database.executeSQL('SELECT * FROM List')).toHaveLength(1);
  });
});
