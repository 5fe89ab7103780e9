import { TestBed } from '@angular/core/testing';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { MarloDatabaseService } from '../../services/database/marlo-database.service';
import { SchemaUpgradesPage } from './schema-upgrades.page';

it("lists the upgrades up to this device's version, newest first", async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  await TestBed.inject(MarloDatabaseService).executeSQL('PRAGMA user_version = 5');
  const dialog = TestBed.createComponent(SchemaUpgradesPage).nativeElement as HTMLElement;
  const revisions = () => Array.from(dialog.querySelectorAll('h2'), ({ textContent }) => textContent);
  await vi.waitFor(() => expect(revisions()).toEqual(['Revision 5', 'Revision 4', 'Revision 2']));
});
