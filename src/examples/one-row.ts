/** The fastest possible start, with which `npm run bench` compares the app: opens the database and reads one row. */
import { Component, signal } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { IonApp, IonContent, IonHeader, IonTitle, IonToolbar, provideIonicAngular } from '@ionic/angular';
import { BrowserDatabase } from '../app/platform/browser-database';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-app>
      <ion-header>
        <ion-toolbar><ion-title>One row</ion-title></ion-toolbar>
      </ion-header>
      <ion-content>
        <output>{{ row() }}</output>
      </ion-content>
    </ion-app>
  `,
})
class OneRowComponent {
  protected readonly row = signal('');

  constructor() {
    void this.read();
  }

  private async read(): Promise<void> {
    const database = await BrowserDatabase.open('brimleydata.db');
    const [row] = await database.execute('SELECT name FROM Company');
    this.row.set(String(row!['name']));
  }
}

void bootstrapApplication(OneRowComponent, { providers: [provideIonicAngular()] });
