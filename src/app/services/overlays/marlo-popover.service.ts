import { inject, Service } from '@angular/core';
import type { PopoverOptions } from '@ionic/angular';
import { PopoverController } from '@ionic/angular/popover-controller';

/** Popovers with the app's defaults; the toolkit places them beside what opened them. */
@Service()
export class MarloPopoverService {
  private readonly popovers = inject(PopoverController);

  /** In the middle of the screen, like an alert, unless the popover is to stay beside its trigger. */
  create(options: PopoverOptions, besideTrigger = false): Promise<HTMLIonPopoverElement> {
    return this.popovers.create({
      ...options,
      backdropDismiss: options.backdropDismiss ?? false,
      showBackdrop: true,
      cssClass: [options.cssClass ?? [], 'mlo-popover', besideTrigger ? [] : 'mlo-alert'].flat().join(' '),
    });
  }

  /** Closes the topmost popover, or that of an id; false when there is none. */
  async dismiss(data?: unknown, role?: string, id?: string): Promise<boolean> {
    return (await this.getTop()) ? this.popovers.dismiss(data, role, id) : false;
  }

  getTop(): Promise<HTMLIonPopoverElement | undefined> {
    return this.popovers.getTop();
  }
}
