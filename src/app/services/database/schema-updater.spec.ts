import { TestBed } from '@angular/core/testing';
import { MemoryDatabaseEngine } from '../../../testing/memory-database';
import type { Row } from '../../infrastructure/database/sql';
import { newestSchemaVersion } from '../../infrastructure/enums/schema-version';
import { TableName } from '../../infrastructure/enums/table-name';
import { type Database, DatabaseEngine } from '../../platform/database';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloDatabaseService } from './marlo-database.service';
import { initialTables } from './schema-initial-tables';
import { createTables } from './schema-step';
import { existingColumns, SchemaUpdater, upgradeStatements } from './schema-updater';

const shape = (file: Database) =>
  file.execute(`
    SELECT tables.name AS "table", columns.* FROM sqlite_master AS tables, pragma_table_info(tables.name) AS columns
    WHERE tables.type = 'table' ORDER BY 1, columns.cid`);
const versionOf = async (file: Database) => (await file.execute('PRAGMA user_version'))[0]!['user_version'];

/** Starts the app with this database file, twice at once, as if the home page were entered again during start-up. */
async function start(file: Database): Promise<void> {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [{ provide: DatabaseEngine, useValue: { open: () => Promise.resolve(file) } }],
  });
  const startUp = () => TestBed.inject(MarloDatabaseService).performSchemaUpgrades(true);
  await Promise.all([startUp(), startUp()]);
}

async function newInstall(): Promise<Database> {
  const file = await new MemoryDatabaseEngine().open();
  await start(file);
  return file;
}

async function fileAt(version: number): Promise<Database> {
  const file = await new MemoryDatabaseEngine().open();
  await file.executeTogether([
    ...createTables(initialTables),
    ...SchemaUpdater.updates.filter(step => step.resultingSchemaVersion <= version).flatMap(({ queries }) => queries),
    { sql: `PRAGMA user_version = ${version}` },
  ]);
  return file;
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(MarloToastsService.prototype, 'error').mockReturnValue();
});

it('creates all tables in their latest version on a new device, and does not change them afterwards', async () => {
  const file = await newInstall();
  const tables = (await file.execute(`SELECT name FROM sqlite_master WHERE type = 'table'`)).map(({ name }) => name);
  expect(tables.sort()).toEqual(Object.values(TableName).sort());
  expect(await versionOf(file)).toBe(newestSchemaVersion);

  const write = vi.spyOn(file, 'executeTogether');
  await start(file);
  expect(write).not.toHaveBeenCalled();
});

it('completes an upgrade that was interrupted at any of its statements', async () => {
  const file = await new MemoryDatabaseEngine().open();
  const cut = new Set<string>();
  /** Kills the app after every statement that it runs for the first time. */
  const dying = (): Database => {
    let dead = false;
    const alive = <T>(work: () => Promise<T>) => (dead ? Promise.reject<T>(new Error('dead')) : work());
    return {
      execute: sql => alive(() => file.execute(sql)),
      executeTogether: statements =>
        alive(() => {
          const last = statements.findIndex(({ sql }) => !cut.has(sql));
          if (last < 0) return file.executeTogether(statements);
          dead = true;
          cut.add(statements[last]!.sql);
          return file.executeTogether([...statements.slice(0, last + 1), { sql: 'power cut' }]);
        }),
    };
  };
  let starts = 1;
  while (
    !(await start(dying()).then(
      () => true,
      () => false,
    ))
  )
    starts++;
  expect(starts).toBeGreaterThan(200);
  expect(await versionOf(file)).toBe(newestSchemaVersion);
  expect(await shape(file)).toEqual(await shape(await newInstall()));
});

it('upgrades a device that made the changes of a step but did not store its version', async () => {
  const file = await fileAt(2);
  for (const step of SchemaUpdater.getOutstandingUpdates(2)) {
    await file.executeTogether(step.queries);
    await file.executeTogether(upgradeStatements([step], await file.execute(existingColumns)));
  }
  expect(await shape(file)).toEqual(await shape(await newInstall()));
});

describe('an installed app keeps its rows', () => {
  const order = { uuid: 'o', purchaseOrderNumber: '0000000017', hasBeenSent: 0, companyUuid: 'c' };
  const line = { uuid: 'l', timeSheetUuid: 't', date: '2023-05-02T00:00:00.000Z', hours: 7.5, rate: 12.25 };
  const approval = { uuid: 'a', documentNumber: '17' };
  const contract = { uuid: 'c', contractNumber: '17', companyUuid: 'c' };
  const variation = { uuid: 'v', contractUuid: 'c', number: 1 };

  it.each<[version: number, table: TableName, row: Row, expected: Row | null]>([
    [1, TableName.purchaseOrderNew, order, { ...order, isNew: 1, wasRecalled: 0, serverId: null }],
    [
      1,
      TableName.appSettings,
      { rowNumber: 1, scrollLists: 0 },
      { scrollLists: 0, useSystemTheme: 1, hasSeenWhatsNew: 0 },
    ],
    [
      21,
      TableName.approval,
      { ...approval, approvalListID: 3, userName: 'jo' },
      { ...approval, approveListID: 3, submitterUserID: 'jo' },
    ],
    [48, TableName.approvalDocumentLine, { documentDetailID: 1 }, null],
    [51, TableName.approvalFile, { uuid: 'f' }, null],
    [53, TableName.appSettings, { rowNumber: 1, hasSeenWhatsNew: 1 }, { hasSeenWhatsNew: 0 }],
    [69, TableName.contract, contract, null],
    [69, TableName.variation, variation, variation],
    [70, TableName.contract, contract, { ...contract, projectStatus: 3 }],
    [73, TableName.customer, { uuid: 'c', name: 'Hartley Homes' }, null],
    [
      88,
      TableName.timeSheetLine,
      { ...line, lineType: 3, startTime: '08:00' },
      { ...line, lineType: '3', startTime: '08:00', isNew: 1 },
    ],
    [
      101,
      TableName.purchaseOrderLineNew,
      { uuid: 'l', contractId: 'c', variationNumber: 2, itemReference: 'SAND' },
      { bookedContractId: 'c', bookedVariationNumber: 2, bookedItemReference: 'SAND' },
    ],
  ])('from version %i in %s', async (version, table, row, expected) => {
    const file = await fileAt(version);
    const names = Object.keys(row);
    await file.execute(
      `INSERT INTO ${table} (${names.join()}) VALUES (${names.map(() => '?').join()})`,
      Object.values(row),
    );
    await start(file);
    expect(await versionOf(file)).toBe(newestSchemaVersion);
    expect(await file.execute(`SELECT * FROM ${table}`)).toEqual(expected ? [expect.objectContaining(expected)] : []);
  });
});

it.each([
  [69, null],
  [99, '2023-05-02'],
])('from version %i, keeps the time of a download only if it keeps the list', async (version, refreshed) => {
  const file = await fileAt(version);
  const company = `INSERT INTO ${TableName.company} (uuid, contractsRefreshed, customersRefreshed)`;
  await file.executeTogether([
    { sql: `INSERT INTO ${TableName.contract} (uuid, companyUuid) VALUES ('17', 'c')` },
    { sql: `INSERT INTO ${TableName.customer} (uuid, companyUuid) VALUES ('HARTLEY', 'c')` },
    { sql: `${company} VALUES ('c', '2023-05-02', '2023-05-02')` },
  ]);
  await start(file);
  const expected = { contractsRefreshed: refreshed, customersRefreshed: refreshed };
  expect(await file.execute(`SELECT * FROM ${TableName.company}`)).toMatchObject([expected]);
});

it('keeps the steps before a failed one, names that, and repeats it at the next start', async () => {
  const file = await fileAt(4);
  const run = file.executeTogether.bind(file);
  const disk = vi.spyOn(file, 'executeTogether').mockImplementation(async statements => {
    if (statements.some(({ sql }) => sql.includes('rcvStartDate'))) throw new Error('disk <full>');
    await run(statements);
  });
  const toast = vi.spyOn(MarloToastsService.prototype, 'error');
  await expect(start(file)).rejects.toThrow('disk <full>');
  expect(await versionOf(file)).toBe(5);
  expect(String(toast.mock.lastCall)).toBe(
    'Schema Upgrade Failed,<strong>Add Reverse Charge VAT support</strong> - disk &lt;full&gt;',
  );
  disk.mockRestore();
  await start(file);
  expect(await versionOf(file)).toBe(newestSchemaVersion);
});
