import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { provideReplies } from '../../../testing/relay-replies';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { type MarloCompanyService } from '../account/marlo-company.service';
import { type MarloDatabaseService } from '../database/marlo-database.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { type Supplier, supplierTable } from '../reference/supplier';
import { type DownloadedList, recordsKnownBy } from './downloaded-list';
import { MarloDownloadService } from './marlo-download.service';

const suppliers: DownloadedList<Supplier> = {
  name: 'Suppliers',
  endpoint: Endpoint.getSuppliers,
  member: 'suppliers',
  stamp: 'suppliersRefreshed',
  rows: recordsKnownBy('id', supplierTable),
};
const answer = vi.fn();
const error = vi.fn();
let database: MarloDatabaseService;
let companies: MarloCompanyService;
let downloads: MarloDownloadService;

beforeEach(async () => {
  answer.mockReset();
  error.mockReset();
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), provideReplies(answer), { provide: MarloToastsService, useValue: { error } }],
  });
  database = await openAppDatabase();
  companies = await openCompanies();
  downloads = TestBed.inject(MarloDownloadService);
});

const reply = (names: string) => ({
  DispatchCode: 0,
  statusCode: 0,
  suppliers: Array.from(names, name => ({ uuid: 'theirs', id: name.toUpperCase().charCodeAt(0), name })),
});
const download = (names: string) => {
  answer.mockReturnValueOnce(reply(names));
  return downloads.download(suppliers);
};
const stored = () => database.executeSQL('SELECT * FROM Supplier');
const names = async () => (await stored()).map(({ name }) => name).join('');
const stamp = async () => (await companies.getAll()).find(({ id }) => id === 1)!.suppliersRefreshed;

it.each([
  ['the same', 'ABCD', ''],
  ['one changed', 'ABcD', 'c'],
  ['one more at the end', 'ABCDE', 'E'],
  ['one more in the middle', 'ABXCD', 'XCD'],
  ['one moved', 'ACBD', 'BD'],
  ['fewer', 'AD', ''],
  ['none', '', ''],
  ['one twice', 'ABBCD', 'BCD'],
])('makes the stored list what the back office has, in its order: %s', async (_, next, written) => {
  await download('ABCD');
  const keys = new Map((await stored()).map(({ id, uuid }) => [id, uuid]));
  await database.executeSQL(`CREATE TABLE Written (name TEXT)`);
  await database.executeSQL(
    `CREATE TRIGGER Wrote AFTER INSERT ON Supplier BEGIN INSERT INTO Written VALUES (new.name); END`,
  );
  await download(next);
  expect(await names()).toBe(next);
  expect((await database.executeSQL('SELECT * FROM Written')).map(({ name }) => name).join('')).toBe(written);
  const rows = (await stored()).filter(
    ({ id }, i, all) => keys.has(id) && all.findIndex(row => row['id'] === id) === i,
  );
  expect(rows.map(({ uuid }) => uuid)).toEqual(rows.map(({ id }) => keys.get(id)));
});

describe('leaves the old list with its own stamp', () => {
  const refused = 'Something went wrong getting Suppliers.';
  let old: unknown;
  const whole = async () => [await stored(), await stamp(), companies.currentCompany()!.suppliersRefreshed];

  beforeEach(async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    await download('AB');
    old = await whole();
  });

  it.each([
    ['the back office refuses', { statusCode: 1, statusMessage: 'No' }, [[refused, undefined]]],
    ['the reply is empty', undefined, [[refused, undefined]]],
    ['the reply lacks the list', { statusCode: 0 }, []],
    ['the relay has told of the failure', { DispatchCode: 0, statusCode: 1 }, [['Server Error', expect.anything()]]],
  ])('when %s', async (_, given, toasts) => {
    answer.mockReturnValueOnce(given);
    await expect(downloads.download(suppliers)).rejects.toThrow();
    expect(await whole()).toEqual(old);
    expect(error.mock.calls).toEqual(toasts);
  });

  it('when another company is current by the time of the reply, whatever it says', async () => {
    for (const given of [reply('CD'), { statusCode: 1 }]) {
      companies.setCurrentCompanyById(1);
      const { promise, resolve } = Promise.withResolvers();
      answer.mockReturnValueOnce(promise);
      const run = downloads.download(suppliers);
      await vi.waitFor(() => expect(answer).toHaveBeenCalled());
      companies.setCurrentCompanyById(2);
      resolve(given);
      await expect(run).rejects.toThrow();
    }
    companies.setCurrentCompanyById(1);
    expect(await whole()).toEqual(old);
    expect(error).not.toHaveBeenCalled();
  });

  it('when it can not be written to the end, and takes the next one', async () => {
    await database.executeSQL(
      `CREATE TRIGGER Full BEFORE INSERT ON Supplier WHEN new.name = 'D' BEGIN SELECT raise(ABORT, 'full'); END`,
    );
    await expect(download('CD')).rejects.toThrow('full');
    expect(await whole()).toEqual(old);
    await download('C');
    expect(await names()).toBe('C');
  });
});

it('lets a second request for a list join the one under way', async () => {
  await Promise.all([download('A'), downloads.download(suppliers)]);
  expect(answer).toHaveBeenCalledExactlyOnceWith(Endpoint.getSuppliers, expect.objectContaining({ companyId: 1 }));
  await download('B');
  expect(await names()).toBe('B');
});

it('stores a long list in steps, between which other statements run', async () => {
  let answered = false;
  function* records() {
    for (let i = 0; i < 10_000; i++) yield { uuid: `${i}`, name: 'A', companyUuid: 'a' };
    expect(answered).toBe(true);
  }
  const rows = () => {
    void database.executeSQL('SELECT 1').then(() => (answered = true));
    return Promise.resolve([{ table: supplierTable, records: records() }]);
  };
  answer.mockReturnValueOnce(reply(''));
  await downloads.download({ ...suppliers, rows });
  expect(await stored()).toHaveLength(10_000);
});
