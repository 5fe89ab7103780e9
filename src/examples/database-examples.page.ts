import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import { DatabaseEngine } from '../app/platform/database';
import { databaseContract } from '../testing/database-contract';

/** Runs the tests that every database engine must pass, with the browser's engine. */
@Component({
  selector: 'app-database-examples',
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar><ion-title>Database</ion-title></ion-toolbar>
    </ion-header>
    <ion-content class="ion-padding">
      <ol>
        @for (line of lines(); track $index) {
          <li>{{ line }}</li>
        }
      </ol>
      <p role="status">{{ summary() }}</p>
    </ion-content>
  `,
})
export class DatabaseExamplesPage {
  protected readonly lines = signal<string[]>([]);
  protected readonly summary = signal('');

  constructor() {
    this.run().catch((error: Error) => this.summary.set(error.message));
  }

  private async run(): Promise<void> {
    const database = await inject(DatabaseEngine).open('examples.db');
    const tables = await database.execute('SELECT name FROM sqlite_master');
    if (tables.length) return this.summary.set('Found the tables of the last visit');
    let failed = 0;
    for (const { it, observe, expected } of databaseContract) {
      const observed = JSON.stringify(await observe(database));
      const held = observed === JSON.stringify(expected);
      if (!held) failed++;
      this.lines.update(lines => [...lines, `${it}: ${held ? 'yes' : observed}`]);
    }
    this.summary.set(`${databaseContract.length - failed} of ${databaseContract.length} hold`);
  }
}
