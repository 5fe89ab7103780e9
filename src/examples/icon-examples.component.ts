import { Component, signal } from '@angular/core';
import { IonButton, IonItem, IonItemDivider, IonLabel, IonList } from '@ionic/angular';
import type { IconName } from '../app/components/mlo-action-picker/action-picker';
import { MarloIconComponent } from '../app/components/mlo-icon/mlo-icon.component';
import * as fontIcons from '../app/components/mlo-icon/used-font-icons';

const ionicIcons =
  'add alert-circle archive arrow-down arrow-undo call checkmark-circle chevron-back chevron-down chevron-forward close close-circle cloud-download copy create funnel help-circle-outline home information-circle information-circle-outline key list lock mail more person repeat search send square trash unlock warning';

@Component({
  selector: 'app-icon-examples',
  imports: [IonButton, IonItem, IonItemDivider, IonLabel, IonList, MarloIconComponent],
  template: `
    <ion-item-divider>Icons</ion-item-divider>
    <div class="all">
      @for (name of names; track $index) {
        <mlo-icon [name]="name" [title]="name" />
      }
      <mlo-icon name="no-such-icon" />
      <mlo-icon [name]="['fas', 'no-such-icon']" />
    </div>
    <ion-list>
      <ion-item>
        <mlo-icon slot="start" name="trash" color="danger" />
        <ion-label>In a row</ion-label>
        <mlo-icon slot="end" [name]="['fas', 'trash']" color="danger" />
      </ion-item>
      <ion-item>
        <mlo-icon slot="start" class="in-item" name="warning" color="warning" />
        <ion-label>Large</ion-label>
        <ion-button slot="end" fill="clear" aria-label="More"><mlo-icon slot="icon-only" name="more" /></ion-button>
      </ion-item>
      <ion-item>
        <ion-label>In buttons</ion-label>
        <ion-button slot="end" fill="clear" (click)="isLocked.set(!isLocked())">
          <mlo-icon slot="start" [name]="['fas', isLocked() ? 'lock' : 'lock-open']" />{{ isLocked() ? 'Locked' : 'Open' }}
        </ion-button>
        <ion-button slot="end" (click)="isTurning.set(!isTurning())">
          <mlo-icon slot="start" [name]="['fas', 'sync-alt']" [spin]="isTurning()" />Refresh
        </ion-button>
      </ion-item>
    </ion-list>
  `,
  styles: `
    .all {
      display: flex;
      flex-wrap: wrap;
      gap: 16px;
      padding: 16px;
      font-size: 24px;
    }
  `,
})
export class IconExamplesComponent {
  protected readonly names: IconName[] = [
    ...ionicIcons.split(' '),
    ...Object.values(fontIcons).map(({ prefix, iconName }) => [prefix, iconName] as const),
  ];
  protected readonly isLocked = signal(true);
  protected readonly isTurning = signal(false);
}
