import { inject, Service } from '@angular/core';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MissingLists } from './missing-lists';
import type { PickListRefreshPackage } from './pick-list-refresh-package';

/** For users who are always online: if a pick list is empty on the device, downloads it without being asked. */
@Service()
export class EmptyListRetry {
  private readonly identities = inject(MarloIdentityService);
  private readonly missingLists = inject(MissingLists);
  private readonly toasts = inject(MarloToastsService);

  async refresh<T>(
    refreshPickList: (skipServerCall: boolean) => Promise<PickListRefreshPackage<T>>,
    skipServerCall: boolean,
  ): Promise<PickListRefreshPackage<T>> {
    const refreshed = await refreshPickList(skipServerCall);
    if (refreshed.options.length || !this.identities.identity()?.hasContinuousOnlineAccess) return refreshed;
    if (!(await this.missingLists.canBeDownloaded())) return refreshed;
    // Even if this fails, the user can fill in the rest of the document.
    return (await refreshPickList(false).catch(this.toasts.reportError)) ?? refreshed;
  }
}
