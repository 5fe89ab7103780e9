import { TestBed } from '@angular/core/testing';
import { withVariations } from '../../../testing/contracts';
import { openAppDatabase } from '../../../testing/app-database';
import { MemoryDatabaseEngine } from '../../../testing/memory-database';
import { provideReplies } from '../../../testing/relay-replies';
import { provideToasts } from '../../../testing/toasts';
import { type Database, DatabaseEngine } from '../../platform/database';
import { Company } from '../account/company';
import { MarloCompanyService } from '../account/marlo-company.service';
import { type MarloDatabaseService } from '../database/marlo-database.service';
import { MarloDownloadService } from '../relay/marlo-download.service';
import { type Contract, type ContractEntry } from './contract';
import { ContractList } from './contract-list';
import { MarloContractService } from './marlo-contract.service';

/** A database that fails after a number of statements, as if the phone had killed the app. */
class CrashingDatabaseEngine extends MemoryDatabaseEngine {
  statementsLeft = Infinity;

  override async open(): Promise<Database> {
    const database = await super.open();
    const alive = <A extends unknown[], R>(work: (...args: A) => Promise<R>) => {
      return (...args: A) => (this.statementsLeft-- > 0 ? work(...args) : Promise.reject(new Error('gone')));
    };
    return {
      execute: alive(database.execute.bind(database)),
      executeTogether: alive(database.executeTogether.bind(database)),
    };
  }
}

const answer = vi.fn();
const engine = new CrashingDatabaseEngine();
let database: MarloDatabaseService;
let companies: MarloCompanyService;
let contracts: MarloContractService;

beforeEach(async () => {
  answer.mockReset();
  TestBed.configureTestingModule({
    providers: [
      { provide: DatabaseEngine, useValue: engine },
      provideReplies(answer),
      provideToasts({ error: vi.fn() }),
    ],
  });
  database = await openAppDatabase();
  companies = TestBed.inject(MarloCompanyService);
  contracts = TestBed.inject(MarloContractService);
  await companies.saveAll([Object.assign(new Company(), { id: 1 })]);
  companies.setCurrentCompanyById(1);
});

/** Reads "7: 0 sand bricks, 1 paint; 8: 0 doors" as two contracts with their variations and items. */
function entriesFrom(text: string): ContractEntry[] {
  return text.split('; ').map(contract => {
    const [contractNumber = '', variations] = contract.split(': ');
    return {
      uuid: 'theirs',
      contractNumber,
      contractType: 1,
      projectStartDate: '2026-01-05',
      variations: variations?.split(', ').map(variation => {
        const [number, ...items] = variation.split(' ');
        return {
          uuid: 'theirs',
          number: Number(number),
          itemReferences: items.map(itemReference => ({ uuid: 'theirs', itemReference, costRate: 12.5 })),
        };
      }),
    };
  });
}

function told(all: readonly Contract[]): string {
  return all
    .map(({ contractNumber, variations }) => {
      const told = variations.map(({ number, itemReferences }) =>
        [number, ...itemReferences.map(item => item.itemReference)].join(' '),
      );
      return [contractNumber, told.join(', ')].filter(Boolean).join(': ');
    })
    .join('; ');
}

async function download(text: string, { quoteMode = false } = {}): Promise<void> {
  answer.mockReturnValueOnce({ DispatchCode: 0, statusCode: 0, contracts: text ? entriesFrom(text) : [] });
  await TestBed.inject(MarloDownloadService).download(TestBed.inject(ContractList).of(quoteMode));
}

const getAll = async (reading = {}) => withVariations(await contracts.getAll(reading));
const stored = async () => told(await getAll());

/** The keys of contracts, variations and items, by their names in the back office. */
async function keys(): Promise<Map<string, string>> {
  const found = new Map<string, string>();
  for (const { contractNumber, uuid, variations } of await getAll()) {
    found.set(contractNumber, uuid);
    for (const { number, uuid, itemReferences } of variations) {
      found.set(`${contractNumber} ${number}`, uuid);
      for (const item of itemReferences) found.set(`${contractNumber} ${number} ${item.itemReference}`, item.uuid);
    }
  }
  return found;
}

it.each([
  ['the same list', '7: 0 sand bricks, 1 paint; 8: 0 doors', 0],
  ['a new item between others', '7: 0 sand nails bricks, 1 paint; 8: 0 doors', 2],
  ['a new variation', '7: 0 sand bricks, 1 paint; 8: 0 doors, 1 locks', 2],
  ['fewer items', '7: 0 sand; 8: 0 doors', 0],
  ['items in another order', '7: 0 bricks sand, 1 paint; 8: 0 doors', 1],
  ['a new contract before the others', '6: 0 wire; 7: 0 sand bricks, 1 paint; 8: 0 doors', 2],
  ['only one contract', '8: 0 doors', 0],
])('stores %s with the known keys, and rewrites only new and moved variations and items', async (_, next, written) => {
  await download('7: 0 sand bricks, 1 paint; 8: 0 doors');
  const before = await keys();
  await database.executeSQL('CREATE TABLE Written (uuid TEXT)');
  for (const table of ['ContractVariation', 'ContractItemRef'])
    await database.executeSQL(
      `CREATE TRIGGER Wrote${table} AFTER INSERT ON ${table} BEGIN INSERT INTO Written VALUES (new.uuid); END`,
    );
  await download(next);
  expect(await stored()).toBe(next);
  const after = await keys();
  for (const [name, key] of after) expect([name, key]).toEqual([name, before.get(name) ?? key]);
  expect(await database.executeSQL('SELECT * FROM Written')).toHaveLength(written);
  expect([...after.values()]).not.toContain('theirs');
});

it('does not change the other list, or the variations and items of contracts that come without any', async () => {
  await download('7: 0 sand');
  await database.executeSQL('UPDATE Contract SET projectStatus = 2');
  await download('7: 0 wood; 8');
  expect([told(await getAll({ quoteMode: true })), await stored()]).toEqual(['7: 0 sand', '7: 0 wood; 8']);
  await download('', { quoteMode: true });
  await download('7: 0; 8');
  expect([told(await getAll({ quoteMode: true })), await stored()]).toEqual(['', '7: 0 wood; 8']);
  await download('7; 8');
  expect(await stored()).toBe('7: 0 wood; 8');
});

it('stores the time of the request as refresh date of the list and of its contracts', async () => {
  const stamps = async () => {
    const { contractsRefreshed, quotesRefreshed } = companies.currentCompany()!;
    return [contractsRefreshed, quotesRefreshed, (await getAll())[0]!.variationsRefreshed];
  };
  await download('7');
  const [contractsRefreshed] = await stamps();
  expect(await stamps()).toEqual([expect.stringMatching(/^\d{4}-.*Z$/), null, contractsRefreshed]);
  await download('', { quoteMode: true });
  expect(await stamps()).toEqual([contractsRefreshed, expect.stringMatching(/Z$/), contractsRefreshed]);
});

it('is always either the complete old list or the complete new one, wherever the app is killed', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const stamp = async () => (await companies.getAll())[0]!.contractsRefreshed;
  await download('7: 0 sand bricks, 1 paint; 8: 0 doors');
  const old = [await getAll(), await stamp()];
  const next = '6: 0 wire; 7: 0 nails sand, 2 paint';
  let statements = 0;
  for (; (await stored()) !== next; statements++) {
    expect([await getAll(), await stamp()]).toEqual(old);
    engine.statementsLeft = statements;
    await download(next).catch(() => undefined);
    engine.statementsLeft = Infinity;
    // Temporary tables disappear with the app.
    for (const { name } of await database.executeSQL('SELECT name FROM temp.sqlite_master'))
      await database.executeSQL(`DROP TABLE ${name}`);
  }
  expect(statements).toBeGreaterThan(10);
  expect(await stamp()).toBe((await getAll())[0]!.variationsRefreshed);
  await download(next);
  expect(await database.executeSQL('SELECT * FROM ContractItemRef')).toHaveLength(4); // without the deleted contract's
});
