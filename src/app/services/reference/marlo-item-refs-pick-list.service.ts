import { inject, Service } from '@angular/core';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { ContractVariationItemReference } from './contract';
import { MarloContractRefreshService } from './marlo-contract-refresh.service';
import { PickListItem } from './pick-list-item';

/** The cost items of one variation; an option's value is the item reference. */
@Service()
export class MarloItemRefsPickListService {
  private readonly refreshes = inject(MarloContractRefreshService);
  private readonly toasts = inject(MarloToastsService);

  buildPickListItems(items: readonly ContractVariationItemReference[]): PickListItem[] {
    return items.map(
      ({ itemReference, description }) => new PickListItem(itemReference, `${itemReference} - ${description}`),
    );
  }

  /** Downloads all items of the contract of an order or time sheet. If that fails, shows an error. */
  async download(contractUuid: string): Promise<void> {
    // They are never for quotations: a contract that is still stored as one has been won since.
    await this.refreshes.refreshItems(contractUuid, { quoteMode: false }).catch(this.toasts.reportError);
  }
}
