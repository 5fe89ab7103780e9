import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import type { Row } from '../../../infrastructure/database/sql';
import { TableName } from '../../../infrastructure/enums/table-name';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import type { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { CompanyCleanUpSetting } from './company-clean-up-setting';
import { MarloStorageCleanerService } from './marlo-storage-cleaner.service';

let companies: MarloCompanyService;
let database: MarloDatabaseService;

beforeEach(async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  database = await openAppDatabase();
  companies = await openCompanies({
    defaultContractId: 'default',
    contractsRefreshed: 'today',
    suppliersRefreshed: 'today',
    quotesRefreshed: 'today',
    customersRefreshed: 'today',
  });
});

async function insert(table: TableName, ...rows: Row[]): Promise<void> {
  const companyUuid = companies.currentCompany()!.uuid;
  const info = await database.executeSQL(`PRAGMA table_info(${table})`);
  for (const row of rows) {
    const values = info.some(({ name }) => name === 'companyUuid') ? { companyUuid, ...row } : row;
    const columns = Object.keys(values);
    await database.executeSQL(
      `INSERT INTO ${table} (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
      Object.values(values),
    );
  }
}

const keysIn = async (table: TableName) =>
  (await database.executeSQL(`SELECT uuid FROM ${table} ORDER BY uuid`)).map(({ uuid }) => uuid).join(' ');

async function fill(): Promise<void> {
  const other = companies.companies()[1]!.uuid;
  await insert(TableName.timeSheet, { uuid: 'unsent', employeeId: 'foreman' }, { uuid: 'sent', hasBeenSent: 1 });
  await insert(TableName.timeSheet, { uuid: 'theirs', companyUuid: other });
  await insert(
    TableName.timeSheetLine,
    { uuid: 'line', timeSheetUuid: 'unsent', employeeId: 'joiner', contractId: 'barn' },
    { uuid: 'empty', timeSheetUuid: 'unsent' },
    { uuid: 'old', timeSheetUuid: 'sent', employeeId: 'leaver', contractId: 'done' },
  );
  await insert(
    TableName.attachment,
    { uuid: 'photo', documentUuid: 'unsent' },
    { uuid: 'old photo', documentUuid: 'sent' },
  );
  await insert(TableName.purchaseOrderNew, { uuid: 'order', supplierId: '7', contractId: 'school' });
  const line = { purchaseOrderUuid: 'order', contractId: 'school', variationNumber: 0 };
  await insert(TableName.purchaseOrderLineNew, { ...line, uuid: 'sand', vatCode: 1 });
  await insert(TableName.delivery, { uuid: 'delivery', poNumber: '1' });
  await insert(TableName.delivery, { uuid: 'on hire', poNumber: '2', isOffHirePlant: 1 });
  await insert(TableName.plantOnHireOutbox, { uuid: 'off', poNumber: '3', hasBeenSent: 1 });
  await insert(TableName.plantOnHireNoteOutbox, { uuid: 'off note', deliveryUuid: 'off' });

  await insert(TableName.identity, { accessToken: 'token', brimleyUserId: 'swhitmore' });
  await insert(TableName.employee, { uuid: 'user', staffReference: 'SWhitmore', accountOnHold: 1 });
  for (const uuid of ['foreman', 'joiner', 'leaver']) await insert(TableName.employee, { uuid });
  await insert(TableName.employee, { uuid: 'colleague', companyUuid: other });
  for (const employeeUuid of ['joiner', 'leaver'])
    await insert(TableName.payCode, { uuid: `${employeeUuid}'s`, employeeUuid });
  for (const uuid of ['barn', 'school', 'default', 'done']) await insert(TableName.contract, { uuid });
  await insert(TableName.supplier, { uuid: 'merchant', id: '7' }, { uuid: 'other', id: '8' });
  await insert(TableName.vatRate, { uuid: 'standard', vatCode: 1 }, { uuid: 'reduced', vatCode: 2 });
  await insert(TableName.deliveryOrder, { uuid: 'awaited', poNumber: '1' });
  await insert(TableName.deliveryOrderLine, { uuid: 'bricks', purchaseOrderUuid: 'awaited' });
  await insert(TableName.relayError, { uuid: 'error' });
}

const clean = (choices: Partial<CompanyCleanUpSetting> = {}) =>
  TestBed.inject(MarloStorageCleanerService).clean(Object.assign(new CompanyCleanUpSetting(), choices));

it('keeps unsent documents with everything they refer to, and deletes the rest of the company', async () => {
  await fill();
  await clean();
  const left = {
    [TableName.timeSheet]: 'theirs unsent',
    [TableName.timeSheetLine]: 'empty line',
    [TableName.attachment]: 'photo',
    [TableName.purchaseOrderNew]: 'order',
    [TableName.delivery]: 'delivery on hire',
    [TableName.plantOnHireOutbox]: '',
    [TableName.plantOnHireNoteOutbox]: '',
    [TableName.employee]: 'colleague foreman joiner user',
    [TableName.payCode]: "joiner's",
    [TableName.contract]: 'barn default school',
    [TableName.supplier]: 'merchant',
    [TableName.vatRate]: 'standard',
    [TableName.deliveryOrder]: '',
    [TableName.deliveryOrderLine]: '',
    [TableName.relayError]: 'error',
  };
  for (const [table, keys] of Object.entries(left)) expect(await keysIn(table as TableName), table).toBe(keys);
  const [stored] = (await companies.getAll()).filter(({ id }) => id === 1);
  for (const company of [stored, companies.currentCompany()])
    expect(company).toMatchObject({ suppliersRefreshed: null, quotesRefreshed: null, customersRefreshed: 'today' });
  // The contracts that stay still have their variations. Otherwise, documents would have to wait for a download.
  const times = await database.executeSQL(`SELECT DISTINCT variationsRefreshed AS time FROM ${TableName.contract}`);
  expect(times).toEqual([{ time: 'today' }]);
});

it('deletes what only the deleted documents referred to', async () => {
  await fill();
  await clean({ cleanOutboxTimeSheets: true, cleanRelayErrors: true, cleanSuppliers: false });
  expect(await keysIn(TableName.timeSheet)).toBe('theirs');
  expect(await keysIn(TableName.employee)).toBe('colleague user');
  expect(await keysIn(TableName.contract)).toBe('default school');
  expect(await keysIn(TableName.attachment)).toBe('');
  expect(await keysIn(TableName.relayError)).toBe('');
  expect(await keysIn(TableName.supplier)).toBe('merchant other');
  expect(companies.currentCompany()!.suppliersRefreshed).toBe('today');
});

it('keeps what the documents in Sent Items refer to, as the user can move them back to the outbox', async () => {
  await fill();
  await clean({ cleanSentTimeSheets: false });
  expect(await keysIn(TableName.employee)).toBe('colleague foreman joiner leaver user');
  expect(await keysIn(TableName.contract)).toBe('barn default done school');
});

it('deletes all or nothing', async () => {
  await fill();
  vi.spyOn(console, 'error').mockReturnValue();
  await database.executeSQL('DROP TABLE RelayError');
  await expect(clean({ cleanRelayErrors: true })).rejects.toThrow('RelayError');
  expect(await keysIn(TableName.supplier)).toBe('merchant other');
  expect(companies.currentCompany()!.suppliersRefreshed).toBe('today');
});
