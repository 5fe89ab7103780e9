import { inject, Service } from '@angular/core';
import type { PopoverOptions } from '@ionic/angular';
import { PopoverController } from '@ionic/angular/popover-controller';

/** Popovers with the app's defaults. */
@Service()
export class MarloPopoverService {
  private readonly popovers = inject(PopoverController);

  /** Creates a popover in the middle of the screen, like an alert, or next to its trigger. */
  create(options: PopoverOptions, besideTrigger = false): Promise<HTMLIonPopoverElement> {
    return this.popovers.create({
      ...options,
      backdropDismiss: options.backdropDismiss ?? false,
      showBackdrop: true,
      cssClass: [options.cssClass ?? [], 'mlo-popover', besideTrigger ? [] : 'mlo-alert'].flat().join(' '),
    });
  }
}
