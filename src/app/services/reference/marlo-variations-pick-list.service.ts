import { inject, Service } from '@angular/core';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { type ContractVariation, isQuotation } from './contract';
import { MarloContractRefreshService } from './marlo-contract-refresh.service';
import { MarloContractService } from './marlo-contract.service';
import { PickListItem } from './pick-list-item';
import { PickListRefreshPackage } from './pick-list-refresh-package';

/** The variations of one contract; an option's value is the variation's number. */
@Service()
export class MarloVariationsPickListService {
  private readonly contracts = inject(MarloContractService);
  private readonly refreshes = inject(MarloContractRefreshService);
  private readonly toasts = inject(MarloToastsService);

  /** Reads the options from storage, or downloads them first. If that fails, shows an error and rejects. */
  async refreshPickList(
    contractUuid: string,
    skipServerCall: boolean,
    includeAllVariationStatuses = false,
  ): Promise<PickListRefreshPackage<ContractVariation>> {
    if (!skipServerCall) await this.download(contractUuid);
    const contract = await this.contracts.getOne(contractUuid);
    const variations = await this.contracts.getVariationsForContract(contractUuid, { includeAllVariationStatuses });
    return new PickListRefreshPackage(this.buildPickListItems(variations), contract?.variationsRefreshed, variations);
  }

  buildPickListItems(variations: readonly ContractVariation[]): PickListItem[] {
    return variations.map(({ number, title }) => new PickListItem(number, number > 0 ? `${number} - ${title}` : title));
  }

  private async download(contractUuid: string): Promise<void> {
    const contract = await this.contracts.getOne(contractUuid);
    if (!contract) return;
    const options = isQuotation(contract) ? { quoteMode: true } : {};
    if (await this.refreshes.refreshVariations(contract, 'Variations', options)) return;
    throw this.toasts.reportAndWrap(new UserFacingError('Something went wrong getting Variations.'));
  }
}
