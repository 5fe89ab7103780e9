import { Component, inject } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonCard,
  IonCardContent,
  IonCardHeader,
  IonCardSubtitle,
  IonContent,
  IonHeader,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { injectCloseModal } from '../../../components/close-modal';
import { formatDate } from '../../../infrastructure/utils/dates';
import { ScreenOrientation } from '../../../platform/screen-orientation';
import { MarloAppService } from '../../../services/app/marlo-app.service';

/** Explains the two views of the diary and what can be done in them. */
@Component({
  selector: 'mlo-diary-edit-help',
  imports: [
    IonButton,
    IonButtons,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardSubtitle,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
  ],
  templateUrl: './diary-edit-help.page.html',
  styles: `
    h2 {
      margin: 24px 28px 0;
      font-size: var(--mlo-text-large);
      font-weight: 600;
    }

    ion-card {
      max-width: 640px;
    }

    p {
      margin: 0 0 8px;
    }

    ul,
    ol {
      margin: 0 0 8px;
      padding-inline-start: 24px;
    }
  `,
})
export class DiaryEditHelpPage {
  protected readonly dismiss = injectCloseModal();
  protected readonly device = inject(MarloAppService).deviceDescription;
  protected readonly isLandscape = inject(ScreenOrientation).isLandscape;
  protected readonly now = formatDate(new Date(), 'HH:mm');
}
