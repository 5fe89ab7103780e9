import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular';
import { MemoryDatabaseEngine } from '../../../testing/memory-database';
import { TableName } from '../../infrastructure/enums/table-name';
import { ReportedError } from '../../infrastructure/utils/errors';
import { Clipboard } from '../../platform/clipboard';
import { DatabaseEngine } from '../../platform/database';
import { Device } from '../../platform/device';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloDatabaseService } from './marlo-database.service';

function setUp() {
  const open = vi.fn(() => new MemoryDatabaseEngine().open());
  const copy = vi.fn((text: string) => Promise.resolve(void text));
  const information = vi.fn(() => ({ serial: 'unknown' }));
  TestBed.configureTestingModule({
    providers: [
      { provide: DatabaseEngine, useValue: { open } },
      { provide: Clipboard, useValue: { copy } },
      { provide: Device, useValue: { information } },
    ],
  });
  return { database: TestBed.inject(MarloDatabaseService), open, copy, information };
}

const alertText = () => vi.waitFor(() => document.querySelector('ion-alert .alert-message')!.textContent);

beforeEach(() => vi.spyOn(console, 'error').mockReturnValue());

it('opens the file once, and runs the waiting statements in their order', async () => {
  const { database, open } = setUp();
  const log = vi.spyOn(console, 'log').mockReturnValue();
  void database.executeSQL('CREATE TABLE Note (text TEXT)');
  void database.executeTogether([{ sql: 'INSERT INTO Note VALUES (?)', values: ['secret'] }]);
  void database.executeSQL('DELETE FROM Note');
  void database.executeSQL('INSERT INTO Note VALUES (?)', 'one value');
  void database.executeSQL('INSERT INTO Note VALUES (?)', [null]);
  expect(await database.executeSQL('SELECT text FROM Note')).toEqual([{ text: 'one value' }, { text: null }]);
  expect(open.mock.calls).toEqual([['brimleydata.db']]);
  expect(log.mock.calls.join()).toContain('INSERT INTO Note');
  expect(log.mock.calls.join()).not.toContain('secret');
});

it('rejects a failed statement, then closes the loader and shows what failed as text', async () => {
  const { database, copy } = setUp();
  const success = vi.spyOn(TestBed.inject(MarloToastsService), 'success').mockReturnValue();
  const loader = await TestBed.inject(LoadingController).create({});
  await loader.present();
  const insert = 'INSERT INTO "<b>" (a) VALUES (?), (?)';

  await expect(database.executeSQL(insert, [1, 2])).rejects.toThrow('no such table: <b>');
  expect(document.querySelector('ion-alert')).toBeNull();
  expect(await alertText()).toMatch(/^Exception: no such table: <b>\s+Statement: INSERT INTO "<b>" \(a\)$/);
  expect(document.querySelector('ion-loading')).toBeNull();

  document.querySelector<HTMLElement>('ion-alert button')!.click();
  await vi.waitFor(() => expect(success).toHaveBeenCalledWith('Copied!', 'Database error copied to clipboard'));
  expect(copy).toHaveBeenCalledWith('no such table: <b>');
});

it('rolls back a failed transaction and shows one error', async () => {
  const { database } = setUp();
  await database.executeSQL('CREATE TABLE Note (text TEXT NOT NULL)');
  const insert = 'INSERT INTO Note VALUES (?)';
  const statements = [
    { sql: insert, values: ['a'] },
    { sql: insert, values: [null] },
  ];
  await expect(database.executeTogether(statements)).rejects.toThrow('NOT NULL constraint failed: Note.text');
  expect(await alertText()).toContain('Statement: INSERT INTO Note');
  expect(document.querySelectorAll('ion-alert')).toHaveLength(1);
  expect(await database.executeSQL('SELECT * FROM Note')).toEqual([]);
});

it('shows one error if the database cannot be opened, and tries again with the next statement', async () => {
  const { database, open } = setUp();
  open.mockRejectedValueOnce(new Error('The app is open in another tab.'));
  const waiting = [database.getSchemaVersion(), database.executeSQL('SELECT 1')];
  for (const { reason } of (await Promise.allSettled(waiting)) as PromiseRejectedResult[])
    expect(reason).toEqual(new ReportedError('The app is open in another tab.'));
  expect(await alertText()).toBe('The app is open in another tab.');
  expect(document.querySelectorAll('ion-alert')).toHaveLength(1);
  expect(await database.getSchemaVersion()).toBe(0);
});

it('empties every table except the settings', async () => {
  const { database } = setUp();
  for (const table of Object.values(TableName)) {
    await database.executeSQL(`CREATE TABLE ${table} (a)`);
    await database.executeSQL(`INSERT INTO ${table} VALUES (1)`);
  }
  await database.trash();
  const left = [];
  for (const table of Object.values(TableName))
    if ((await database.executeSQL(`SELECT * FROM ${table}`)).length) left.push(table);
  expect(left).toEqual(['AppSetting']);
});

it('encrypts the token with a pass-phrase that depends on build and device', () => {
  const { database, information } = setUp();
  const [one, other] = [database.encryptToken('tökèn'), database.encryptToken('tökèn')];
  expect(one).not.toBe(other);
  expect([database.decryptToken(one), database.decryptToken(other)]).toEqual(['tökèn', 'tökèn']);
  // openssl enc -aes-256-cbc -md md5 -a -A -pass pass:for-practice-only...unknown
  expect(database.decryptToken('U2FsdGVkX1/h4tU0q3c4wsSdr5zs+AmTs3kJ54B4gEqPXO9cSJJVKIdGJ3D4oVcn')).toBe(
    'token of an installed app',
  );

  for (const nothing of ['', null, undefined])
    expect([database.encryptToken(nothing), database.decryptToken(nothing)]).toEqual(['', '']);
  expect(database.decryptToken('no cipher text')).toBe('');
  information.mockReturnValue({ serial: 'another' });
  expect(database.decryptToken(one)).toBe('');
});
