import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { html } from '../app/infrastructure/utils/html';
import { MarloToastsService } from '../app/services/toasts/marlo-toasts.service';

@Component({
  selector: 'app-overlay-examples',
  imports: [IonButton],
  template: `
    <ion-button (click)="toasts.success('Saved', 'Purchase Order 0000001234 has been saved to your Outbox')">
      Success
    </ion-button>
    <ion-button (click)="showError()">Error</ion-button>
    <ion-button (click)="toasts.warning('Nothing to Send', 'Your Outbox is empty')">Warning</ion-button>
    <ion-button (click)="toasts.info('Week 38', 'Your time sheet covers 21 to 27 December')">Information</ion-button>
  `,
})
export class OverlayExamplesComponent {
  protected readonly toasts = inject(MarloToastsService);

  protected showError(): void {
    const answer = html`<span class="fixed-width-text">${'Order <0000001234> is locked by J. Smith'}</span>`;
    this.toasts.error('Server Error', html`<strong>The server said:</strong><br />${answer}`);
  }
}
