import { inject, Service } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { MarloWheelPickerComponent } from './mlo-wheel-picker.component';
import type { WheelColumn, WheelShortcut } from './wheel-column';

@Service()
export class MarloWheelPickerService {
  private readonly modals = inject(ModalController);
  private readonly once = skipWhileBusy();

  /** Returns the chosen values by column name. Returns undefined after "Cancel", or if a picker is already open. */
  choose<Name extends string>(
    columns: readonly WheelColumn<Name>[],
    shortcut?: WheelShortcut<Name>,
  ): Promise<Record<Name, number> | undefined> {
    return this.once(async () => {
      const modal = await this.modals.create({
        component: MarloWheelPickerComponent,
        componentProps: { columns, shortcut },
        cssClass: 'mlo-time-picker',
        backdropDismiss: false,
      });
      await modal.present();
      return (await modal.onWillDismiss<Record<Name, number>>()).data;
    });
  }
}
