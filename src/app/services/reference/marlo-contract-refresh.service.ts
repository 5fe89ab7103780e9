import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloDownloadService, type RequestOptions } from '../relay/marlo-download.service';
import { Contract, type ContractEntry, contractsOfReply, isQuotation } from './contract';
import { MarloContractService, type NamedContract } from './marlo-contract.service';

interface ContractRequestOptions extends RequestOptions {
  /** Whether a quotation is wanted, or a contract: they can have the same number. By default, a contract if both exist. */
  readonly quoteMode?: boolean;
}

/** Downloads single contracts. */
@Service()
export class MarloContractRefreshService {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly downloads = inject(MarloDownloadService);

  /**
   * Downloads a contract without storing it. Returns undefined if the back office has none with this number and type;
   * ignores the type if it is null. `name` is what error messages call the download. Rejects if the request fails.
   */
  async fetchOne(
    { contractNumber, contractType }: NamedContract,
    name: string,
    { quoteMode, ...options }: ContractRequestOptions = {},
  ): Promise<Contract | undefined> {
    const company = options.company ?? this.companies.requireCurrentCompany();
    const list = { name, endpoint: Endpoint.getContracts, payload: { contractNumber, quoteMode }, ...contractsOfReply };
    const entries = await this.downloads.request<ContractEntry>(list, options);
    const refreshed = new Date().toISOString();
    const found = entries
      .map(entry => Contract.fromServerResponse(entry, company.uuid, refreshed))
      .filter(one => one.contractNumber === contractNumber && (!contractType || one.contractType === contractType));
    // A quotation can have the number and type of a contract.
    return found.find(one => isQuotation(one) === !!quoteMode) ?? found[0];
  }

  /**
   * Finds the contract of a downloaded document, without its variations. If it is not on the device, downloads and
   * stores it. Returns null if the back office doesn't have it either. Takes a quotation only if there is no contract.
   */
  async findOne(named: NamedContract, name: string): Promise<Contract | null> {
    const stored = await this.contracts.getOneByNumberAndType(named);
    if (stored && !isQuotation(stored)) return stored;
    const fetched = await this.fetchOne(named, name);
    if (!fetched || (stored && isQuotation(fetched))) return stored;
    await this.contracts.saveOne(fetched);
    return fetched;
  }

  /**
   * Downloads the latest version of a stored contract without storing it. Returns undefined if the back office no longer
   * has it, even if a quotation or a contract of another type has its number.
   */
  async fetchLatest(contract: Contract, name: string, options?: ContractRequestOptions): Promise<Contract | undefined> {
    const fetched = await this.fetchOne(contract, name, options);
    if (fetched?.contractType !== contract.contractType || (isQuotation(fetched) && !isQuotation(contract))) return;
    return { ...fetched, uuid: contract.uuid };
  }

  /** Downloads the variations and items of a stored contract. Returns false if the back office has no such contract. */
  async refreshVariations(contract: Contract, name: string, options: ContractRequestOptions): Promise<boolean> {
    const latest = await this.fetchLatest(contract, name, options);
    if (latest) await this.contracts.saveVariations(latest);
    return !!latest;
  }

  /**
   * Downloads the items of a contract, with its variations. Returns false if it is not stored or not in the back
   * office.
   */
  async refreshItems(contractUuid: string, options?: ContractRequestOptions): Promise<boolean> {
    const contract = await this.contracts.getOne(contractUuid);
    if (!contract) return false;
    return this.refreshVariations(contract, 'Item References', { quoteMode: isQuotation(contract), ...options });
  }
}
