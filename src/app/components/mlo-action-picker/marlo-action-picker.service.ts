import { inject, Service } from '@angular/core';
import { PopoverController } from '@ionic/angular';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { UserContexts } from '../../services/account/user-context';
import type { ActionPickerActionGroup } from './action-picker';
import { MarloActionPickerComponent, type PickedAction } from './mlo-action-picker.component';

@Service()
export class MarloActionPickerService {
  private readonly contexts = inject(UserContexts);
  private readonly popovers = inject(PopoverController);
  private readonly once = skipWhileBusy();

  /**
   * Returns the text of the tapped action, whose handler also runs. Undefined after "Cancel", or if a picker is open.
   */
  choose(actionGroups: readonly ActionPickerActionGroup[], header?: string): Promise<string | undefined> {
    return this.once(async () => {
      const { isSamePage } = this.contexts.capture();
      const popover = await this.popovers.create({
        component: MarloActionPickerComponent,
        componentProps: { header, actionGroups },
        cssClass: 'mlo-action-picker',
        backdropDismiss: false,
      });
      if (!isSamePage()) {
        popover.remove(); // the user has tapped a document and gone back at once
        return undefined;
      }
      await popover.present();
      return (await popover.onDidDismiss<PickedAction>()).data?.action;
    });
  }
}
