import { Component, inject } from '@angular/core';
import { IonItem, IonLabel } from '@ionic/angular';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloPopoverService } from '../../../services/overlays/marlo-popover.service';
import { ColourKeyPage } from './colour-key.page';

/** Leads to the meaning of the colours, above fields that have them. */
@Component({
  selector: 'app-colour-key-hint',
  imports: [IonItem, IonLabel, MarloIconComponent],
  template: `
    <ion-item button [detail]="false" color="light" lines="none" (click)="showColourKey()">
      <mlo-icon slot="start" name="key" color="medium" />
      <ion-label color="medium">(Tap For Colour Key)</ion-label>
    </ion-item>
  `,
})
export class ColourKeyHintComponent {
  private readonly popovers = inject(MarloPopoverService);

  protected async showColourKey(): Promise<void> {
    const popover = await this.popovers.create({ component: ColourKeyPage, backdropDismiss: true });
    await popover.present();
  }
}
