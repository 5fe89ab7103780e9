import { databaseContract } from '../../testing/database-contract';
import { MemoryDatabaseEngine } from '../../testing/memory-database';
import { installPhonePlugin } from '../../testing/phone-plugin';
import type { Database } from './database';
import { PhoneDatabase } from './phone-database';

function openOnPhone(): Promise<Database> {
  installPhonePlugin();
  const opened = PhoneDatabase.open('brimleydata.db');
  document.dispatchEvent(new Event('deviceready'));
  return opened;
}

describe.each([
  { engine: 'memory', open: () => new MemoryDatabaseEngine().open() },
  { engine: 'phone', open: openOnPhone },
])('the $engine database', ({ open }) => {
  let database: Database;
  beforeAll(async () => {
    vi.spyOn(console, 'log').mockReturnValue(); // hides the plug-in's messages
    database = await open();
  });

  it.each(databaseContract)('$it', async ({ observe, expected }) => {
    expect(await observe(database)).toEqual(expected);
  });
});
