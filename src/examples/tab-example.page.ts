import { Component, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton, IonContent } from '@ionic/angular';

/** Counts how often the user has come and gone. */
@Component({
  selector: 'app-tab-example',
  imports: [IonButton, IonContent, RouterLink],
  template: `
    <ion-content class="ion-padding">
      <p>{{ entries() }} in, {{ exits() }} out</p>
      <ion-button routerLink="/examples">Leave</ion-button>
    </ion-content>
  `,
})
export class TabExamplePage {
  protected readonly entries = signal(0);
  protected readonly exits = signal(0);

  ionViewDidEnter(): void {
    this.entries.update(count => count + 1);
  }

  ionViewWillLeave(): void {
    this.exits.update(count => count + 1);
  }
}
