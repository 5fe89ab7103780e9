import { type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { provideReplies } from '../../../testing/relay-replies';
import { provideToasts } from '../../../testing/toasts';
import { localDay } from '../../infrastructure/utils/dates';
import type { Company } from '../account/company';
import { Identity } from '../account/identity';
import { type MarloCompanyService } from '../account/marlo-company.service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { type MarloDatabaseService } from '../database/marlo-database.service';
import { MarloContractsPickListService } from './marlo-contracts-pick-list.service';
import { MarloCustomersPickListService } from './marlo-customers-pick-list.service';
import { MarloEmployeeService } from './marlo-employee.service';
import { MarloEmployeesPickListService } from './marlo-employees-pick-list.service';
import { MarloSiteService } from './marlo-site.service';
import { MarloSitesPickListService } from './marlo-sites-pick-list.service';
import { MarloSupplierService } from './marlo-supplier.service';
import { MarloSuppliersPickListService } from './marlo-suppliers-pick-list.service';
import { MarloUnitsOfMeasurePickListService } from './marlo-units-of-measure-pick-list.service';
import { MarloVatRatePickListService } from './marlo-vat-rate-pick-list.service';
import type { PickListItem } from './pick-list-item';

let reply: object;
const requests: unknown[] = [];
const error = vi.fn();
const findEmployee = vi.fn();
let database: MarloDatabaseService;
let companies: MarloCompanyService;

beforeEach(async () => {
  requests.length = 0;
  error.mockReset();
  findEmployee.mockReset();
  const identity = () => Object.assign(new Identity(), { brimleyUserId: 'ann' });
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies((endpoint, { companyId }) => {
        requests.push([endpoint, companyId]);
        return { statusCode: 0, ...reply };
      }),
      provideToasts({ error }),
      { provide: MarloIdentityService, useValue: { identity, findEmployee } },
    ],
  });
  database = await openAppDatabase();
  companies = await openCompanies();
});

/** An option as "value: description | detail". */
const told = ({ value, description, detail }: PickListItem) =>
  `${value}: ${description}${detail ? ` | ${detail}` : ''}`;

interface Case {
  service: Type<{
    refreshPickList(
      skipServerCall: boolean,
      wish?: never,
    ): Promise<{ options: PickListItem[]; refreshDate: string | null }>;
  }>;
  endpoint: number;
  stamp: keyof Company;
  member: string;
  /** The downloaded entries. The second download lacks the last one. */
  entries: object[];
  options: string[];
  wish: unknown;
  wished: string[];
  keepsOthers?: boolean;
}

const cases: Case[] = [
  {
    service: MarloSuppliersPickListService,
    endpoint: 12,
    stamp: 'suppliersRefreshed',
    member: 'suppliers',
    entries: [
      { id: 7, name: 'Riverside', accountReference: 'R1', postCode: 'LS1 1AA', emailAddress: 'a@b.co' },
      { id: 8, name: null, accountReference: 'N1', emailAddress: 'n@b.co' },
    ],
    options: ['7: Riverside | LS1 1AA | a@b.co', '8: (no name) | n@b.co'],
    wish: true,
    wished: ['R1: Riverside | LS1 1AA | a@b.co', 'N1: (no name) | n@b.co'],
  },
  {
    service: MarloCustomersPickListService,
    endpoint: 31,
    stamp: 'customersRefreshed',
    member: 'customers',
    entries: [
      { id: 7, name: 'Riverside', accountReference: 'C001', postCode: 'LS1 1AA' },
      { id: '8', accountReference: 'C002' },
    ],
    options: ['C001: Riverside | LS1 1AA', 'C002: (no name)'],
    wish: true,
    wished: ['C001: C001 - Riverside | LS1 1AA', 'C002: C002 - (no name)'],
  },
  {
    service: MarloSitesPickListService,
    endpoint: 15,
    stamp: 'sitesRefreshed',
    member: 'sites',
    entries: [
      { id: 1, siteRef: 'S01', postCode: 'LS1 1AA', accountReference: 'C001' },
      { id: 2, siteRef: 's01', postCode: 'LS2 2BB', accountReference: 'C002' },
    ],
    options: ['S01: S01 | LS1 1AA', 's01: s01 | LS2 2BB'],
    wish: 'C002',
    wished: ['s01: s01 | LS2 2BB'],
    keepsOthers: true,
  },
  {
    service: MarloEmployeesPickListService,
    endpoint: 108,
    stamp: 'teamMembersRefreshed',
    member: 'Employees',
    entries: [
      { staffReference: 'ANN', name: 'Ann' },
      { staffReference: 'BOB', name: 'Bob' },
    ],
    options: [expect.stringMatching(/^[\w-]{36}: Ann \(you\)$/) as string, expect.stringMatching(/: Bob$/) as string],
    wish: true,
    wished: ['ANN: Ann (you)', 'BOB: Bob'],
  },
  {
    service: MarloUnitsOfMeasurePickListService,
    endpoint: 11,
    stamp: 'unitsOfMeasureRefreshed',
    member: 'unitsOfMeasure',
    entries: [
      { id: 1, reference: 'EA', description: 'Each' },
      { id: 2, reference: 'M', description: 'Metre' },
    ],
    options: ['EA: Each', 'M: Metre'],
    wish: undefined,
    wished: ['EA: Each', 'M: Metre'],
    keepsOthers: true,
  },
  {
    service: MarloVatRatePickListService,
    endpoint: 101,
    stamp: 'vatCodesRefreshed',
    member: 'vatRates',
    entries: [
      { vatCode: 1, vatCodeText: 'Standard', vatRatePercentage: 17.5, vatRelated: 0 },
      { vatCode: 0, vatCodeText: '', vatRatePercentage: 0 },
    ],
    options: ['1: Standard | 17.5%', '0: (no name) | 0%'],
    wish: undefined,
    wished: ['1: Standard | 17.5%', '0: (no name) | 0%'],
    keepsOthers: true,
  },
];

it.each(cases)('offers the downloaded $member, and later the stored ones', async list => {
  const pickList = TestBed.inject(list.service);
  expect(await pickList.refreshPickList(true)).toMatchObject({ options: [], refreshDate: null });

  reply = { [list.member]: list.entries };
  const downloaded = await pickList.refreshPickList(false);
  expect(requests).toEqual([[list.endpoint, 1]]);
  expect(downloaded.options.map(told)).toEqual(list.options);
  expect(downloaded.refreshDate).toBe(companies.currentCompany()![list.stamp]);

  reply = { [list.member]: list.entries.slice(0, 1) };
  await pickList.refreshPickList(false);
  const stored = await pickList.refreshPickList(true, list.wish as never);
  expect(stored.options.map(told)).toEqual(list.keepsOthers ? list.wished : list.wished.slice(0, 1));

  companies.setCurrentCompanyById(2);
  expect((await pickList.refreshPickList(true)).options).toEqual([]);
});

it.each<Pick<Case, 'service' | 'member'> & { entryOf: (name: string) => object; name: string }>([
  {
    service: MarloContractsPickListService,
    member: 'contracts',
    entryOf: (contractNumber: string) => ({ contractNumber, contractType: 1 }),
    name: `INSERT INTO NewPurchaseOrder (uuid, companyUuid, contractId) VALUES ('order', '', ?)`,
  },
  {
    service: MarloSuppliersPickListService,
    member: 'suppliers',
    entryOf: (id: string) => ({ id }),
    // The other company has ordered from its own supplier 1.
    name: `INSERT INTO NewPurchaseOrder (uuid, companyUuid, supplierId) SELECT id, uuid, iif(id = 1, ?, '1') FROM Company`,
  },
  {
    service: MarloEmployeesPickListService,
    member: 'Employees',
    entryOf: (staffReference: string) => ({ staffReference, paymentsAndDeductions: [{ PayCode: 1 }] }),
    name: `INSERT INTO TimeSheet (uuid, companyUuid, employeeId) VALUES ('sheet', '', ?)`,
  },
])('keeps missing $member as long as an unsent document refers to them', async ({ service, member, entryOf, name }) => {
  const pickList = TestBed.inject(service);
  const keysAfter = async (...names: string[]) => {
    reply = { [member]: names.map(each => entryOf(each)) };
    return (await pickList.refreshPickList(false)).options.map(({ value }) => value);
  };
  const payCodes = () => database.executeSQL('SELECT uuid FROM EmployeePayCode ORDER BY rowid');
  const [, second] = await keysAfter('1', '2', '3');
  const before = await payCodes();
  await database.executeSQL(name, second);
  expect(await keysAfter()).toEqual([second]);
  expect(await payCodes()).toEqual(before.slice(1, 2));
  expect((await keysAfter('1', '2'))[1]).toBe(second);
  for (const table of ['NewPurchaseOrder', 'TimeSheet'])
    await database.executeSQL(`UPDATE ${table} SET hasBeenSent = 1`);
  expect(await keysAfter()).toEqual([]);
});

describe('the employees', () => {
  const payCode = (PayCode: number, Deduction: boolean | string, Rate = 0) => ({ PayCode, Deduction, Rate });
  const download = async (paymentsAndDeductions?: object[], accountOnHold = 0) => {
    reply = { Employees: [{ staffReference: 'ANN', name: 'Ann', accountOnHold, paymentsAndDeductions }] };
    await TestBed.inject(MarloEmployeesPickListService).getFromServer();
    return TestBed.inject(MarloEmployeeService).getAllWithPayCodes();
  };

  it('have exactly the downloaded pay codes, under their old keys', async () => {
    const [before] = await download([payCode(1, false, 12.75), payCode(2, false), payCode(3, true)]);
    const [after] = await download([payCode(3, false), payCode(1, 'false', 13)]);
    const employees = TestBed.inject(MarloEmployeeService);
    const stored = (await employees.getOne((await employees.getOneByStaffReference('ann'))!.uuid))!;
    expect(stored).toEqual(after);
    expect(findEmployee).toHaveBeenCalledTimes(2); // after each download, since one of the employees may be the user
    expect(stored.uuid).toBe(before!.uuid);
    const keys = before!.paymentsAndDeductions.map(({ uuid }) => uuid);
    expect(before!.paymentsAndDeductions[0]!.rate).toBe(12.75);
    expect(stored.paymentsAndDeductions.map(({ rate, uuid }) => [rate, keys.indexOf(uuid)])).toEqual([
      [0, -1],
      [13, 0],
    ]);
    await download();
    expect(await database.executeSQL('SELECT * FROM EmployeePayCode')).toEqual([]);
  });

  it('are still offered after a failed download, and cannot be chosen while on hold', async () => {
    const stored = await download([payCode(1, false)], 1);
    const pickList = TestBed.inject(MarloEmployeesPickListService);
    const title = 'Something went wrong getting Employees.';
    reply = { statusCode: 1, statusMessage: "Login failed for user 'payroll'" };
    expect(await pickList.getFromServer()).toMatchObject([{ uuid: stored[0]!.uuid }]);
    reply = { statusCode: 1, statusMessage: 'No' };
    expect((await pickList.refreshPickList(false)).options).toMatchObject([
      { disabledReason: 'The selected account is on hold.' },
    ]);
    expect(error.mock.calls).toEqual([
      [title, 'Unable to open payroll. Please check your server configuration.'],
      [title, undefined],
    ]);
  });
});

describe('the VAT rates', () => {
  const rate = (vatCode: number, vatRatePercentage: number, vatRelated?: number) => ({
    vatCode,
    vatRatePercentage,
    vatRelated,
  });
  const rates = [rate(1, 20, 0), rate(2, 0, 0), rate(3, 20, 1), rate(4, 0, 1), rate(5, 20)];
  const chargeOn = { checkRCVCode: true, rcvStartDate: '2021-03-01' };

  it.each([
    ['another supplier', {}, {}, [3, 5]],
    ['a supplier under the reverse charge', {}, { supplierId: '7' }, [1, 5]],
    ['a supplier that is not stored', {}, { supplierId: '9' }, []],
    ['an order due before the reverse charge began', {}, { dueDate: '2021-02-28' }, []],
    ['a company that does not check', { checkRCVCode: false }, {}, []],
    ['a company without its own start date', { rcvStartDate: '' }, { dueDate: '2020-10-01' }, [3, 5]],
  ])('are marked where they do not suit %s', async (_, parameters, change, marked) => {
    await openCompanies({ ...chargeOn, ...parameters });
    reply = { suppliers: [{ id: 7, reverseChargeVat: true }, { id: 8 }] };
    await TestBed.inject(MarloSuppliersPickListService).getFromServer();
    reply = { vatRates: rates };
    const { dueDate, supplierId } = { dueDate: '2021-03-01', supplierId: '8', ...change };
    const { options } = await TestBed.inject(MarloVatRatePickListService).refreshPickList(false, dueDate, supplierId);
    expect(options.filter(({ color }) => color === 'warning').map(({ value }) => value)).toEqual(marked);
  });

  it('are not marked if none would be suitable', async () => {
    await openCompanies(chargeOn);
    reply = { suppliers: [{ id: 7, reverseChargeVat: true }], vatRates: [rate(1, 20, 0), rate(2, 5, 0)] };
    await TestBed.inject(MarloSuppliersPickListService).getFromServer();
    const today = localDay(new Date());
    const { options } = await TestBed.inject(MarloVatRatePickListService).refreshPickList(false, today, '7');
    expect(options.map(({ color }) => color)).toEqual(['', '']);
  });
});

it('finds a supplier by its id as a number or a text, and by its exact account reference', async () => {
  const suppliers = TestBed.inject(MarloSupplierService);
  reply = { suppliers: [{ id: 12, accountReference: 'ABC01' }] };
  const [supplier] = await TestBed.inject(MarloSuppliersPickListService).getFromServer();
  expect(await suppliers.getOneByBrimleyId(12)).toEqual(supplier);
  expect(await suppliers.getOneByBrimleyId('12')).toEqual(supplier);
  expect(await suppliers.getAllByBrimleyIds(['12', '13'])).toEqual([supplier]);
  expect(await suppliers.getOneByAccountReference('ABC01')).toEqual(supplier);
  expect(await suppliers.getOneByAccountReference('abc01')).toBeNull();
  companies.setCurrentCompanyById(2);
  expect(await suppliers.getOneByBrimleyId('12')).toBeNull();
});

it('finds the site of the right customer if others have one of the same name', async () => {
  const siteOf = (accountReference: string, address1 = '') => ({ siteRef: 12, accountReference, address1 });
  reply = { sites: [siteOf('C001'), siteOf('C002')] };
  const list = TestBed.inject(MarloSitesPickListService);
  const [first, second] = await list.getFromServer();
  const sites = TestBed.inject(MarloSiteService);
  expect(await sites.getOneByReference('12', 'C002')).toEqual(second);
  expect(await sites.getOneByReference('12')).toEqual(first);
  expect(await sites.getOneByReference('12', 'C003')).toBeNull();

  reply = { sites: [{ siteRef: 'Annex' }, siteOf('C002', 'New Lane')] };
  await list.getFromServer();
  expect(await sites.getOneByReference('12', 'C002')).toMatchObject({ address1: 'New Lane' });
});

it('stores a site without a name only once', async () => {
  reply = { sites: [{ siteRef: null, address1: 'New Lane' }] };
  const list = TestBed.inject(MarloSitesPickListService);
  const first = await list.getFromServer();
  expect(await list.getFromServer()).toEqual(first);
});
