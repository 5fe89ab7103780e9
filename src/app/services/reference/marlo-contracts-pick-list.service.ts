import { inject, Service } from '@angular/core';
import { stringIsNullOrEmpty } from '../../infrastructure/utils/text';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloDownloadService } from '../relay/marlo-download.service';
import type { Contract } from './contract';
import { ContractList } from './contract-list';
import { MarloContractService } from './marlo-contract.service';
import { PickListItem } from './pick-list-item';
import { PickListRefreshPackage } from './pick-list-refresh-package';

/** The contracts or quotations to choose from; an option's value is the contract's `uuid`. */
@Service()
export class MarloContractsPickListService {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly downloads = inject(MarloDownloadService);
  private readonly list = inject(ContractList);

  /** Reads the options from storage, or downloads them first. If that fails, shows an error and rejects. */
  refreshPickList(skipServerCall: boolean): Promise<PickListRefreshPackage<Contract>> {
    return this.refresh(false, skipServerCall);
  }

  refreshQuotesPickList(skipServerCall: boolean): Promise<PickListRefreshPackage<Contract>> {
    return this.refresh(true, skipServerCall);
  }

  /** The contract or quotation that a task list belongs to. */
  async getOneByTaskListId(taskListId: number, skipServerCall: boolean): Promise<Contract | null> {
    for (const quoteMode of [false, true]) {
      const contracts = await this.getAll(quoteMode, skipServerCall);
      const found = contracts.find(({ taskItemNumber }) => taskItemNumber === taskListId);
      if (found) return found;
    }
    return null;
  }

  /** Downloads and stores the contracts or quotations, and returns them. */
  async getFromServer(quoteMode = false): Promise<Contract[]> {
    const started = performance.now();
    await this.downloads.download(this.list.of(quoteMode));
    console.log(`CONTRACTS SVC: Downloading and saving took ${(performance.now() - started) / 1000} seconds.`);
    return this.contracts.getAll({ quoteMode });
  }

  buildPickListItems(contracts: readonly Contract[]): PickListItem[] {
    return contracts.map(
      contract =>
        new PickListItem(
          contract.uuid,
          contract.displayText || contract.contractNumber,
          buildDescriptionString(contract),
        ),
    );
  }

  getLastRefreshed(quoteMode = false): string | null {
    return this.companies.currentCompany()?.[quoteMode ? 'quotesRefreshed' : 'contractsRefreshed'] ?? null;
  }

  private async refresh(quoteMode: boolean, skipServerCall: boolean): Promise<PickListRefreshPackage<Contract>> {
    const contracts = await this.getAll(quoteMode, skipServerCall);
    const options = this.buildPickListItems(contracts);
    return new PickListRefreshPackage(options, this.getLastRefreshed(quoteMode), contracts);
  }

  private getAll(quoteMode: boolean, skipServerCall: boolean): Promise<Contract[]> {
    return skipServerCall ? this.contracts.getAll({ quoteMode }) : this.getFromServer(quoteMode);
  }
}

function buildDescriptionString({ siteReference, accountReference, clientName }: Contract): string {
  return [siteReference, accountReference, clientName].filter(text => !stringIsNullOrEmpty(text)).join(' | ');
}
