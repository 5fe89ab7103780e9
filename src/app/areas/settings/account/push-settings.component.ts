import { Component, inject } from '@angular/core';
import { IonButton, IonItem, IonLabel, IonList, IonProgressBar, IonText, IonToggle } from '@ionic/angular';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { joinWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { PushControls } from './push-controls';
import { PushNotificationInformationPage } from './push-notification-information.page';

@Component({
  selector: 'app-push-settings',
  imports: [IonButton, IonItem, IonLabel, IonList, IonProgressBar, IonText, IonToggle, MarloIconComponent],
  templateUrl: './push-settings.component.html',
  styles: `
    .token {
      color: var(--ion-color-danger);
      font-family: ui-monospace, monospace;
      overflow-wrap: anywhere;
    }

    ion-toggle {
      margin-inline-start: 4px;
    }
  `,
})
export class PushSettingsComponent {
  private readonly modals = inject(MarloModalService);
  protected readonly push = inject(PushControls);

  protected readonly showPushNotificationInfo = joinWhileBusy(() => this.modals.show(PushNotificationInformationPage));
}
