import { TestBed } from '@angular/core/testing';
import { Company } from '../app/infrastructure/classes/company';
import { MarloCompanyService } from '../app/services/company/marlo-company.service';
import { MarloDatabaseService } from '../app/services/local-storage/marlo-database.service';
import { MarloTableBuilderService } from '../app/services/local-storage/marlo-table-builder.service';

/** Brings the database of a test to the app's newest tables. */
export async function openAppDatabase(): Promise<MarloDatabaseService> {
  vi.spyOn(console, 'log').mockReturnValue();
  await TestBed.inject(MarloTableBuilderService).createInitialSchema();
  const database = TestBed.inject(MarloDatabaseService);
  await database.performSchemaUpgrades(true);
  return database;
}

/** Gives the database companies with the ids 1 and 2; the first is current, with these parameters. */
export async function openCompanies(parameters: Partial<Company> = {}): Promise<MarloCompanyService> {
  const companies = TestBed.inject(MarloCompanyService);
  await companies.saveAll([
    Object.assign(new Company(), { id: 1 }, parameters),
    Object.assign(new Company(), { id: 2 }),
  ]);
  companies.setCurrentCompanyById(1);
  return companies;
}
