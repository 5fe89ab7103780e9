import { Component, inject } from '@angular/core';
import { IonButtons, IonContent, IonHeader, IonTitle, IonToolbar, Platform } from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { MarloCollapsibleCardListComponent } from '../../../components/mlo-collapsible-cards/mlo-collapsible-card-list.component';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { pushNotificationFacts } from './push-notification-facts';

@Component({
  selector: 'app-push-notification-information',
  imports: [
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloCollapsibleCardListComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><mlo-close-button /></ion-buttons>
        <ion-title>Push Notification FAQs</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content><mlo-collapsible-card-list [cards]="cards" /></ion-content>
  `,
})
export class PushNotificationInformationPage {
  protected readonly cards = pushNotificationFacts(
    inject(MarloAppService).devicePlatformDescription,
    inject(Platform).is('ios') ? 'jailbroken' : 'rooted',
  );
}
