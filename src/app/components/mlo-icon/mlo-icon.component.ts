import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import type { IconName } from '../../infrastructure/classes/action-picker';

@Component({
  selector: 'mlo-icon',
  imports: [IonIcon],
  template: `<ion-icon [name]="$any(name())" />`,
})
export class MarloIconComponent {
  readonly name = input<IconName>();
  readonly color = input<string>();
}
