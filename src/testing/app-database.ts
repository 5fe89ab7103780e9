import { TestBed } from '@angular/core/testing';
import type { Statement } from '../app/infrastructure/database/sql';
import { Company } from '../app/services/account/company';
import { MarloCompanyService } from '../app/services/account/marlo-company.service';
import { MarloDatabaseService } from '../app/services/database/marlo-database.service';

/** Statements that create the current tables directly: running all schema steps takes longer than most tests. */
let newestTables: Statement[] | undefined;

/** Opens a test's database with the app's current tables. */
export async function openAppDatabase(): Promise<MarloDatabaseService> {
  vi.spyOn(console, 'log').mockReturnValue();
  const database = TestBed.inject(MarloDatabaseService);
  if (newestTables) {
    await database.executeTogether(newestTables);
    return database;
  }
  await database.performSchemaUpgrades(true);
  const tables = await database.executeSQL(`SELECT sql FROM sqlite_master WHERE type = 'table'`);
  newestTables = [
    ...tables.map(({ sql }) => ({ sql: String(sql) })),
    { sql: `PRAGMA user_version = ${await database.getSchemaVersion()}` },
  ];
  return database;
}

/** Stores companies with the ids 1 and 2. The first one gets these parameters and becomes current. */
export async function openCompanies(parameters: Partial<Company> = {}): Promise<MarloCompanyService> {
  const companies = TestBed.inject(MarloCompanyService);
  await companies.saveAll([
    Object.assign(new Company(), { id: 1 }, parameters),
    Object.assign(new Company(), { id: 2 }),
  ]);
  companies.setCurrentCompany(companies.companies()[0]!);
  return companies;
}
