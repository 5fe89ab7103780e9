import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonBackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

/** Stands where a feature is still to come. Its route says the title. */
@Component({
  selector: 'app-not-ready',
  imports: [IonBackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-back-button defaultHref="/home" text="" /></ion-buttons>
        <ion-title>{{ title }}</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content class="ion-padding">
      <p class="nothing-here">This part of the app is still to come.</p>
    </ion-content>
  `,
})
export class NotReadyPage {
  protected readonly title = inject(ActivatedRoute).snapshot.data['title'] as string;
}
