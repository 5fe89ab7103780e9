import { inject, Service } from '@angular/core';
import { Network } from '../../platform/network';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { PickListRefreshPackage } from './pick-list-refresh-package';

/** Lists that a page downloads by itself because the device doesn't have them, for example after a clean-up. */
@Service()
export class MissingLists {
  private readonly identities = inject(MarloIdentityService);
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

  /**
   * Whether to download a list that is empty on the device. It may be empty in the back office, too, so only the
   * devices of users who are always online try that.
   */
  async shouldRetryEmptyList(): Promise<boolean> {
    return !!this.identities.identity()?.hasContinuousOnlineAccess && this.canBeDownloaded();
  }

  /** Refreshes a pick list. If it is empty, downloads it without being asked. */
  async refreshOrRetry<T>(
    refreshPickList: (skipServerCall: boolean) => Promise<PickListRefreshPackage<T>>,
    skipServerCall: boolean,
  ): Promise<PickListRefreshPackage<T>> {
    const refreshed = await refreshPickList(skipServerCall);
    if (refreshed.options.length || !(await this.shouldRetryEmptyList())) return refreshed;
    // Even if this fails, the user can fill in the rest of the document.
    return (await refreshPickList(false).catch(this.toasts.reportError)) ?? refreshed;
  }
}
