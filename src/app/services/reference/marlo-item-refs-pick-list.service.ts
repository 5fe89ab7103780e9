import { inject, Service } from '@angular/core';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { ContractVariationItemReference } from './contract';
import { MarloContractRefreshService } from './marlo-contract-refresh.service';
import { MarloContractService } from './marlo-contract.service';
import { PickListItem } from './pick-list-item';
import { PickListRefreshPackage } from './pick-list-refresh-package';

/** The cost items of one variation; an option's value is the item reference. */
@Service()
export class MarloItemRefsPickListService {
  private readonly contracts = inject(MarloContractService);
  private readonly refreshes = inject(MarloContractRefreshService);
  private readonly toasts = inject(MarloToastsService);

  /**
   * Reads the options from storage, or downloads them first. If that fails, shows an error and uses the stored ones.
   */
  async refreshPickList(
    variationUuid: string,
    skipServerCall: boolean,
  ): Promise<PickListRefreshPackage<ContractVariationItemReference>> {
    const contractUuid = (await this.contracts.getVariationByUuid(variationUuid))?.contractUuid ?? '';
    if (!skipServerCall) await this.refreshes.refreshItems(contractUuid).catch(this.toasts.reportError);
    const contract = await this.contracts.getOne(contractUuid);
    const items = await this.contracts.getItemReferencesForVariations([variationUuid]);
    return new PickListRefreshPackage(this.buildPickListItems(items), contract?.variationsRefreshed, items);
  }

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
