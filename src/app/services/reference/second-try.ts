import { inject, Service } from '@angular/core';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { PickListRefreshPackage } from './pick-list-refresh-package';

/** Users who are always online get a list that is empty from the back office, without pulling it down. */
@Service()
export class SecondTry {
  private readonly identities = inject(MarloIdentityService);
  private readonly toasts = inject(MarloToastsService);

  async refresh<T>(
    refreshPickList: (skipServerCall: boolean) => Promise<PickListRefreshPackage<T>>,
    skipServerCall: boolean,
  ): Promise<PickListRefreshPackage<T>> {
    const refreshed = await refreshPickList(skipServerCall);
    if (refreshed.options.length || !this.identities.identity()?.hasContinuousOnlineAccess) return refreshed;
    // When this fails, the rest of the document can still be filled in.
    return (await refreshPickList(false).catch(this.toasts.unlessTold)) ?? refreshed;
  }
}
