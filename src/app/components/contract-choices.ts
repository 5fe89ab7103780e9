import { inject } from '@angular/core';
import type { Contract } from '../services/reference/contract';
import { MarloContractService } from '../services/reference/marlo-contract.service';
import { MarloContractsPickListService } from '../services/reference/marlo-contracts-pick-list.service';
import { MarloVariationsPickListService } from '../services/reference/marlo-variations-pick-list.service';
import { MissingLists } from '../services/reference/missing-lists';
import { FieldOptions } from './mlo-select/field-options';

/** Options for the fields of a form that name a contract and one of its variations. */
export abstract class ContractChoices {
  private readonly contractStore = inject(MarloContractService);
  private readonly contractList = inject(MarloContractsPickListService);
  protected readonly missingLists = inject(MissingLists);
  private readonly variationList = inject(MarloVariationsPickListService);

  /** The contract whose variations are offered. */
  protected contractId = '';

  readonly contracts = new FieldOptions(skipServerCall => this.contractList.refreshPickList(skipServerCall));
  readonly variations = new FieldOptions(
    skipServerCall => {
      const { contractId } = this;
      return this.missingLists.refreshOrRetry(
        skip => this.variationList.refreshPickList(contractId, skip),
        skipServerCall,
      );
    },
    async () => this.variationsRefreshed?.(),
  );

  /** Called when the user has pulled down the list of variations, which also downloads their items. */
  protected variationsRefreshed?(): Promise<void>;

  /**
   * Returns the contract, if it is on the device, and its main variation: 0, or null to leave the choice to the user.
   */
  protected async offerVariationsOf(contractId: string): Promise<[Contract | null, variationNumber: 0 | null]> {
    this.contractId = contractId;
    const contract = await this.contractStore.getOne(contractId);
    await this.variations.load();
    const hasMainVariation = this.variations.options()?.some(({ value }) => Number(value) === 0);
    return [contract, hasMainVariation ? 0 : null];
  }
}
