import { inject, Service } from '@angular/core';
import { Network } from '../../platform/network';
import { MarloToastsService } from '../overlays/marlo-toasts.service';

/** Lists that a page downloads by itself because the device doesn't have them, for example after a clean-up. */
@Service()
export class MissingLists {
  private readonly network = inject(Network);
  private readonly toasts = inject(MarloToastsService);
  private isExplained = false;

  /** False while the device is offline. Tells the user only the first time, as most pages need several lists. */
  async canBeDownloaded(): Promise<boolean> {
    const isConnected = await this.network.isConnected();
    if (!isConnected && !this.isExplained) {
      const consequence = 'Some lists are not on this device yet, so fields may offer few choices or none.';
      this.toasts.info('Offline', `${consequence} Please try again when you are online.`);
    }
    this.isExplained = !isConnected;
    return isConnected;
  }
}
