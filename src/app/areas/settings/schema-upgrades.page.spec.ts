import { TestBed } from '@angular/core/testing';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { MarloDatabaseService } from '../../services/database/marlo-database.service';
import { SchemaUpgradesPage } from './schema-upgrades.page';

it("lists the upgrades up to this device's version, newest first, and loads more while scrolling", async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  await TestBed.inject(MarloDatabaseService).executeSQL('PRAGMA user_version = 50');
  const fixture = TestBed.createComponent(SchemaUpgradesPage);
  const dialog = fixture.nativeElement as HTMLElement;
  const revisions = () => [...dialog.querySelectorAll('h2')].map(({ textContent }) => textContent);
  const scroller = dialog.querySelector('ion-infinite-scroll')!;

  await vi.waitFor(() => expect(revisions()).toHaveLength(20));
  expect(revisions()[0]).toBe('Revision 50');
  for (const count of [30, 40, 47]) {
    expect(scroller.disabled).toBe(false);
    scroller.dispatchEvent(new CustomEvent('ionInfinite'));
    await fixture.whenStable();
    expect(revisions()).toHaveLength(count);
  }
  expect(revisions().slice(-3)).toEqual(['Revision 5', 'Revision 4', 'Revision 2']);
  expect(scroller.disabled).toBe(true);
});
