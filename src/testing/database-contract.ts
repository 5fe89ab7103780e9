import { parameterLimit, type SqlValue } from '../app/infrastructure/database/sql';
import type { Database } from '../app/platform/database';

interface ContractCase {
  it: string;
  observe: (database: Database) => Promise<unknown>;
  expected: unknown;
}

const megabytes = 'Zoë’s photo 📷 '.repeat(300_000);

/** What the app expects of every database engine. These tests run in this order on the same database. */
export const databaseContract: ContractCase[] = [
  {
    it: 'names result columns as the statement does',
    observe: async database => {
      const [row] = await database.execute('SELECT sqlite_version(), ? AS answer', [42]);
      return [Number(/^3\.(\d+)\./.exec(String(row!['sqlite_version()']))![1]) >= 25, row!['answer']];
    },
    expected: [true, 42],
  },
  {
    it: 'runs statements and transactions in the order of the calls, even if they are not awaited',
    observe: database => {
      void database.execute('CREATE TABLE Step (name TEXT)');
      void database.execute('INSERT INTO Step VALUES (?)', ['deleted']);
      void database.executeTogether([
        { sql: 'DELETE FROM Step' },
        { sql: 'INSERT INTO Step VALUES (?), (?)', values: ['one', 'two'] },
      ]);
      void database.execute('INSERT INTO Step VALUES (?)', ['three']);
      return database.execute('SELECT * FROM Step');
    },
    expected: [{ name: 'one' }, { name: 'two' }, { name: 'three' }],
  },
  {
    it: 'undoes a failed transaction completely, and reports the reason',
    observe: async database => {
      await database.executeTogether([{ sql: 'CREATE TABLE Kept (a)' }, { sql: 'PRAGMA user_version = 7' }]);
      const failure = await failureOf(
        database.executeTogether([
          { sql: 'INSERT INTO Kept VALUES (1)' },
          { sql: 'PRAGMA user_version = 8' },
          { sql: 'CREATE TABLE Lost (a)' },
          { sql: 'INSERT INTO Missing VALUES (1)' },
          { sql: 'INSERT INTO Kept VALUES (2)' },
        ]),
      );
      return [
        failure.includes('no such table: Missing'),
        await database.execute('SELECT * FROM Kept'),
        await database.execute('PRAGMA user_version'),
        await database.execute(`SELECT name FROM sqlite_master WHERE name = 'Lost'`),
      ];
    },
    expected: [true, [], [{ user_version: 7 }], []],
  },
  {
    it: 'keeps the old table if the disk is full when its copy is written',
    observe: async database => {
      await database.executeTogether([{ sql: 'CREATE TABLE Old (a)' }, { sql: 'INSERT INTO Old VALUES (1)' }]);
      await database.execute('CREATE TABLE New (a)');
      await database.execute('PRAGMA max_page_count = 1'); // the file can't grow
      const failure = await failureOf(
        database.executeTogether([
          { sql: 'INSERT INTO New VALUES (?)', values: [megabytes] },
          { sql: 'DROP TABLE Old' },
          { sql: 'PRAGMA user_version = 8' },
        ]),
      );
      await database.execute('PRAGMA max_page_count = 1000000');
      return [
        failure.includes('full'),
        await database.execute('SELECT * FROM Old'),
        await database.execute('PRAGMA user_version'),
      ];
    },
    expected: [true, [{ a: 1 }], [{ user_version: 7 }]],
  },
  {
    it: 'runs the next statement after one that failed',
    observe: async database => [
      (await failureOf(database.execute('SELECT * FROM Nowhere'))).includes('no such table: Nowhere'),
      await database.execute('SELECT 1 AS one'),
    ],
    expected: [true, [{ one: 1 }]],
  },
  {
    it: 'returns text, numbers and null as they were written',
    observe: async database => {
      await database.execute('CREATE TABLE Value (a TEXT, b INTEGER, c TEXT)');
      const rows: SqlValue[][] = [
        ['Zoë’s “café” 📷\r\n\t\\ \'"', 12.5, null],
        ['', -0.1, '0012'],
        [null, 2 ** 53 - 1, '  '],
      ];
      await database.execute('INSERT INTO Value VALUES (?,?,?), (?,?,?), (?,?,?)', rows.flat());
      const stored = await database.execute('SELECT * FROM Value');
      return JSON.stringify(stored.map(row => Object.values(row))) === JSON.stringify(rows);
    },
    expected: true,
  },
  {
    it: 'stores texts of several megabytes',
    observe: async database => {
      await database.execute('CREATE TABLE Photo (data TEXT)');
      await database.execute('INSERT INTO Photo VALUES (?)', [megabytes]);
      const [row] = await database.execute('SELECT data, length(data) AS length FROM Photo');
      return row!['data'] === megabytes;
    },
    expected: true,
  },
  {
    it: 'accepts the maximum number of parameters, and a list of any length in one of them',
    observe: async database => {
      await database.execute('CREATE TABLE Key (a INTEGER)');
      const keys = Array.from({ length: parameterLimit }, (_, i) => i);
      await database.execute(`INSERT INTO Key VALUES ${keys.map(() => '(?)').join()}`, keys);
      const wanted = JSON.stringify(Array.from({ length: 5000 }, (_, i) => i * 2));
      return database.execute('SELECT count(*) AS found FROM Key WHERE a IN (SELECT value FROM json_each(?))', [
        wanted,
      ]);
    },
    expected: [{ found: 500 }],
  },
];

function failureOf(work: Promise<unknown>): Promise<string> {
  return work.then(
    () => 'nothing failed',
    (error: unknown) => (error instanceof Error ? error.message : 'rejected with something else than an Error'),
  );
}
