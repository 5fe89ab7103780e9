import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloDownloadService, type RequestOptions } from '../relay/marlo-download.service';
import { Contract, type ContractEntry } from './contract';
import { MarloContractService, type NamedContract } from './marlo-contract.service';

/** Asks the back office for one contract anew. */
@Service()
export class MarloContractRefreshService {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly downloads = inject(MarloDownloadService);

  /**
   * The contract as the back office has it now, not stored yet; none when it has no such number. Rejects when the request
   * fails; the user has been told, by this name, what could not be had.
   */
  async fetchOne(
    { contractNumber, contractType }: NamedContract,
    name: string,
    quoteMode?: boolean,
    options?: RequestOptions,
  ): Promise<Contract | undefined> {
    const company = options?.company ?? this.companies.requireCurrentCompany();
    const list = { name, endpoint: Endpoint.getContracts, payload: { contractNumber, quoteMode }, member: 'contracts' };
    const entries = await this.downloads.request<ContractEntry>(list, options);
    // Contracts of different types can have the same number.
    const entry =
      entries.find(found => String(found.contractNumber) === contractNumber && found.contractType === contractType) ??
      entries[0];
    return entry && Contract.fromServerResponse(entry, company.uuid, new Date().toISOString());
  }

  /**
   * The contract that a document of the back office is booked to, without its variations. One that the device lacks is
   * fetched and stored first; none when the back office doesn't give it either. Rejects as `fetchOne` does.
   */
  async findOne(named: NamedContract, name: string): Promise<Contract | null> {
    const stored = await this.contracts.getOneByNumberAndType(named);
    if (stored) return stored;
    const fetched = await this.fetchOne(named, name);
    const isNamed =
      fetched?.contractNumber === named.contractNumber &&
      (named.contractType === null || fetched.contractType === named.contractType);
    if (!isNamed) return null;
    await this.contracts.saveOne(fetched);
    return fetched;
  }

  /** Downloads the variations of a stored contract, with their items. Gives false when the back office has no such contract. */
  async refreshVariations(
    contract: Contract,
    name: string,
    quoteMode?: boolean,
    options?: RequestOptions,
  ): Promise<boolean> {
    const fetched = await this.fetchOne(contract, name, quoteMode, options);
    if (fetched) await this.contracts.saveVariations({ ...fetched, uuid: contract.uuid });
    return !!fetched;
  }
}
