import { TestBed } from '@angular/core/testing';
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
