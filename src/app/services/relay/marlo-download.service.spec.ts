import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { a } from '../../../testing/records';
import { provideReplies } from '../../../testing/relay-replies';
import { provideToasts } from '../../../testing/toasts';
import { type Given, number, orNone, Table, text } from '../../infrastructure/database/table';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { TableName } from '../../infrastructure/enums/table-name';
import { ReportedError, UserFacingError } from '../../infrastructure/utils/errors';
import { Identity } from '../account/identity';
import { type MarloCompanyService } from '../account/marlo-company.service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { type MarloDatabaseService } from '../database/marlo-database.service';
import { type Supplier, supplierTable } from '../reference/supplier';
import { unitOfMeasureTable } from '../reference/unit-of-measure';
import { childrenMatchedBy, type DownloadedList, recordsMatchedBy } from './downloaded-list';
import { MarloDownloadService } from './marlo-download.service';
import { changeRecord } from './record-change';
import { LostReply } from './relay-failure';

const suppliers: DownloadedList<Supplier> = {
  name: 'Suppliers',
  endpoint: Endpoint.getSuppliers,
  member: 'suppliers',
  stamp: 'suppliersRefreshed',
  rows: recordsMatchedBy('id', supplierTable),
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
    providers: [provideMemoryDatabase(), provideReplies(answer), provideToasts({ error })],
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
])('updates the stored list to match the back office: %s', async (_, next, written) => {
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

describe('keeps the old list and its refresh date', () => {
  const refused = 'Something went wrong getting Suppliers.';
  const unreadable = "The server's reply could not be understood";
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
    ['the reply lacks the list', { statusCode: 0 }, [[refused, unreadable]]],
    ['an entry is null', { statusCode: 0, suppliers: [{ id: 1 }, null] }, [[refused, unreadable]]],
    ['the relay service shows the error', { DispatchCode: 0, statusCode: 1 }, [['Server Error', expect.anything()]]],
  ])('when %s', async (_, given, toasts) => {
    answer.mockReturnValueOnce(given);
    await expect(downloads.download(suppliers)).rejects.toBeInstanceOf(ReportedError);
    expect(await whole()).toEqual(old);
    expect(error.mock.calls).toEqual(toasts);

    answer.mockReturnValueOnce(given);
    const run = [downloads.download(suppliers, { isQuiet: true }), downloads.download(suppliers, { isQuiet: true })];
    for (const quiet of run) await expect(quiet).rejects.toBeInstanceOf(UserFacingError);
    expect(error.mock.calls).toEqual(toasts);
  });

  it('when the company has been switched before the reply arrives', async () => {
    for (const given of [reply('CD'), { statusCode: 1 }, { DispatchCode: 0, statusCode: 1 }]) {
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

  it('when the new one cannot be written completely, and accepts the next one', async () => {
    await database.executeSQL(
      `CREATE TRIGGER Full BEFORE INSERT ON Supplier WHEN new.name = 'D' BEGIN SELECT raise(ABORT, 'full'); END`,
    );
    await expect(download('CD')).rejects.toThrow('full');
    expect(await whole()).toEqual(old);
    await download('C');
    expect(await names()).toBe('C');
  });

  it('while the storage is full, and accepts the next one afterwards', async () => {
    const execute = database.executeSQL.bind(database);
    const full = vi
      .spyOn(database, 'executeSQL')
      .mockImplementation((sql, values) =>
        /^(INSERT|DROP)/.test(sql) ? Promise.reject(new ReportedError('full')) : execute(sql, values),
      );
    await expect(download('CD')).rejects.toThrow('full');
    expect(await whole()).toEqual(old);
    full.mockRestore();
    await download('C');
    expect(await names()).toBe('C');
  });
});

it('shares one request between simultaneous downloads, and shows its failure once', async () => {
  await Promise.all([download('A'), downloads.download(suppliers)]);
  expect(answer).toHaveBeenCalledExactlyOnceWith(Endpoint.getSuppliers, expect.objectContaining({ companyId: 1 }));
  await download('B');
  expect(await names()).toBe('B');

  answer.mockReturnValueOnce({ statusCode: 1 });
  const run = [{ isQuiet: true }, {}, {}].map(options => downloads.download(suppliers, options));
  expect((await Promise.allSettled(run)).map(({ status }) => status)).toEqual(Array(3).fill('rejected'));
  expect(error).toHaveBeenCalledOnce();
});

it.each([
  ['answered', reply('A'), () => Promise.resolve()],
  ['refused', { statusCode: 1 }, () => Promise.resolve()],
  ['answered, even if the change failed', reply('A'), () => Promise.reject(new Error('Changed by another user'))],
])('repeats a download if a record changes before it is %s, and stores only the second reply', async (_, old, send) => {
  const { promise, resolve } = Promise.withResolvers();
  answer.mockReturnValueOnce(promise);
  const before = downloads.download(suppliers);
  await vi.waitFor(() => expect(answer).toHaveBeenCalledOnce());
  await Promise.allSettled([downloads.invalidateAfter([suppliers.endpoint], send)]);
  const after = [1, 2].map(() => downloads.download(suppliers));
  const seen: string[] = [];
  answer.mockImplementationOnce(async () => {
    seen.push(await names());
    return reply('AB');
  });
  resolve(old);
  await Promise.all([before, ...after]);
  expect([seen, await names(), answer.mock.calls.length]).toEqual([[''], 'AB', 2]);
  expect(error).not.toHaveBeenCalled();
});

it('does not tell the next user what became of a change', async () => {
  const identities = TestBed.inject(MarloIdentityService);
  await identities.save(a(Identity, { userId: 'sarah' }));
  answer.mockImplementationOnce(async () => {
    await identities.save(a(Identity, { userId: 'tom' }));
    return reply('A');
  });
  const send = () => Promise.reject(new LostReply('Cut off'));
  const lookUp = () => downloads.request<Supplier>(suppliers, { isQuiet: true });
  const change = downloads.invalidateAfter([suppliers.endpoint], () => changeRecord({ request: {}, send, lookUp }));
  await expect(change).rejects.toBeInstanceOf(ReportedError);
});

it("shows a refusal with the list's own texts", async () => {
  answer.mockReturnValue({ statusCode: 1, statusMessage: 'No' });
  const refusal = (said: string) => ({ title: 'No Suppliers', details: `It said "${said}".` });
  await expect(downloads.download({ ...suppliers, refusal })).rejects.toThrow('No');
  expect(error).toHaveBeenCalledExactlyOnceWith('No Suppliers', 'It said "No".');
});

it('stores either all lists of a reply or none', async () => {
  const lists = {
    ...suppliers,
    lists: [suppliers, { member: 'units', rows: recordsMatchedBy('id', unitOfMeasureTable) }],
  };
  const units = () => database.executeSQL('SELECT id FROM UnitOfMeasure');
  answer.mockReturnValueOnce({ ...reply('A'), units: [{ id: 1 }] });
  await downloads.download(lists);
  expect([await names(), await units()]).toEqual(['A', [{ id: '1' }]]);
  answer.mockReturnValueOnce(reply('B'));
  await expect(downloads.download(lists)).rejects.toThrow('could not be understood');
  expect([await names(), await units()]).toEqual(['A', [{ id: '1' }]]);
});

it('replaces all children of a list that have no keys, but none of other lists', async () => {
  class Approver {
    approvalUuid = '';
    approvalLevel = 0;
  }
  const approvers = new Table(
    TableName.approvalUser,
    () => new Approver(),
    column => ({ approvalUuid: column('approvalUuid', text), approvalLevel: column('approvalLevel', number) }),
    'approvalUuid',
  );
  type Entry = Given<Supplier> & { levels: number[] };
  const children = childrenMatchedBy([], approvers, ({ levels }: Entry) =>
    levels.map(approvalLevel => ({ approvalLevel })),
  );
  const list = { ...suppliers, rows: recordsMatchedBy('id', supplierTable, { children: [children] }) };
  await database.executeTogether(approvers.replace([{ approvalUuid: 'of another company', approvalLevel: 9 }]));
  for (const levels of [
    [1, 1, 2],
    [2, 1],
  ]) {
    answer.mockReturnValueOnce({ statusCode: 0, suppliers: [{ id: 1, name: 'A', levels }] });
    await downloads.download(list);
    const rows = await database.executeSQL(`SELECT approvalLevel, approvalUuid FROM ApprovalUser`);
    const [{ uuid }] = (await stored()) as [{ uuid: string }];
    expect(rows.map(({ approvalLevel }) => approvalLevel)).toEqual([9, ...levels]);
    expect(rows.slice(1).every(({ approvalUuid }) => approvalUuid === uuid)).toBe(true);
  }
});

it('supports tables that number their own rows, and keeps the numbers', async () => {
  class Stamp {
    id: number | null = null;
    documentId = 0;
    refreshDate = '';
  }
  const stamps = new Table(
    TableName.taskRefreshDates,
    () => new Stamp(),
    column => ({
      id: column('id', orNone(number)),
      documentId: column('documentId', number),
      refreshDate: column('refreshDate', text),
    }),
  );
  const listOf = (documentId: number): DownloadedList<Supplier> => ({
    ...suppliers,
    payload: { documentId },
    rows: async (_, { askedAt: refreshDate, keysOf }) => {
      const keys = await keysOf(stamps, stamps.rowsWhere('documentId', [documentId]), 'documentId');
      const id = Number(keys.takeStored(documentId)) || null;
      return [{ table: stamps, records: [{ id, documentId, refreshDate }] }];
    },
  });
  const rows = () => database.executeSQL('SELECT id, documentId FROM TaskRefreshDates');
  answer.mockReturnValue(reply(''));
  for (const documentId of [7, 8, 7, 8, 7]) await downloads.download(listOf(documentId));
  expect(await rows()).toEqual([
    { id: 1, documentId: 7 },
    { id: 2, documentId: 8 },
  ]);
});

it('stores a long list in steps, so that other statements can run in between', async () => {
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
