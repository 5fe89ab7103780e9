import { inject, Service } from '@angular/core';
import type { Rows, Statement } from '../../infrastructure/database/sql';
import { chunks, type Table } from '../../infrastructure/database/table';
import { ContractProjectStatus } from '../../infrastructure/enums/orders';
import { CompanyRecords, firstOf } from '../account/company-records';
import { ListStore } from '../relay/list-store';
import {
  setCompanyFields,
  type Contract,
  contractTable,
  type ContractVariation,
  type ContractVariationItemReference,
  contractVariationItemReferenceTable,
  contractVariationTable,
} from './contract';
import { childrenOf, StoredFamilies } from './contract-families';

/** Contracts of different types can have the same number. */
export type NamedContract = Pick<Contract, 'contractNumber' | 'contractType'>;

interface ContractQuery {
  /** Leaves the variations and their item references out. */
  skipChildCollections?: boolean;
  /** Includes variations that are closed to new work. */
  includeAllVariationStatuses?: boolean;
}

/** The status of variations that are open to work. Only back offices that can link tasks to items send one. */
const openStatus = 1;

/** Reads the children of this many parents at a time, so that other queries need not wait long. */
const parentsPerStep = 500;

/** The contracts and quotations on the device. */
@Service()
export class MarloContractService extends CompanyRecords<Contract> {
  protected readonly table = contractTable;
  override readonly stamp = 'contractsRefreshed';
  private readonly lists = inject(ListStore);
  private readonly families = inject(StoredFamilies);

  getOne(uuid: string, reading: ContractQuery = {}): Promise<Contract | null> {
    return firstOf(this.read({ condition: 'uuid = ?', values: [uuid] }, reading));
  }

  /** One of the current company's contracts or quotations. Matches any type if that is null. */
  async getOneByNumberAndType({ contractNumber, contractType }: NamedContract): Promise<Contract | null> {
    const condition = 'contractNumber = ? AND companyUuid = ? AND (? IS NULL OR contractType = ?)';
    const company = this.companies.requireCurrentCompany();
    const values = [contractNumber, company.uuid, contractType, contractType];
    return firstOf(this.read({ condition, values }, { skipChildCollections: true }));
  }

  /** The current company's contracts, or its quotations. */
  override async getAll({ quoteMode = false, ...reading }: ContractQuery & { quoteMode?: boolean } = {}): Promise<
    Contract[]
  > {
    return this.read(contractsOf(this.companies.requireCurrentCompany().uuid, quoteMode), reading);
  }

  getVariationsForContract(contractUuid: string, reading: ContractQuery = {}): Promise<ContractVariation[]> {
    return this.readVariations([contractUuid], reading);
  }

  /** Of any status, without its items. */
  getVariationByUuid(uuid: string): Promise<ContractVariation | null> {
    return firstOf(this.database.read(contractVariationTable, { condition: 'uuid = ?', values: [uuid] }));
  }

  async getVariationByNumber(variationNumber: number, contractUuid: string): Promise<ContractVariation | null> {
    const variations = await this.getVariationsForContract(contractUuid, { skipChildCollections: true });
    const variation = variations.find(({ number }) => number === variationNumber);
    if (!variation) return null;
    variation.itemReferences = await this.getItemReferencesForVariations([variation.uuid]);
    return variation;
  }

  getItemReferencesForVariations(variationUuids: readonly string[]): Promise<ContractVariationItemReference[]> {
    return this.readInSteps(contractVariationItemReferenceTable, variationUuids);
  }

  /**
   * Stores a contract and replaces its variations. So load all of them first, whatever their status, with their items.
   * Existing variations and items keep their keys.
   */
  saveOne(contract: Contract): Promise<void> {
    const saved = { ...contract, companyUuid: contract.companyUuid || this.companies.requireCurrentCompany().uuid };
    return this.lists.enqueue(async () =>
      this.database.executeTogether([...contractTable.replace([saved]), ...(await this.replaceVariations(saved))]),
    );
  }

  /** Replaces the variations of a contract and stores when they were refreshed. */
  saveVariations(contract: Pick<Contract, 'uuid' | 'variations' | 'variationsRefreshed'>): Promise<void> {
    const { uuid, variationsRefreshed } = contract;
    return this.lists.enqueue(async () =>
      this.database.executeTogether([
        ...contractTable.update('uuid', uuid, { variationsRefreshed }),
        ...(await this.replaceVariations(contract)),
      ]),
    );
  }

  private async replaceVariations(contract: Pick<Contract, 'uuid' | 'variations'>): Promise<Statement[]> {
    const { variations, items } = await this.families.compare([contract]);
    const stored = variations.flatMap(family => family.stored.map(({ uuid }) => String(uuid)));
    return [
      contractVariationItemReferenceTable.deleteChildren(stored),
      ...contractVariationTable.replaceChildren(contract.uuid, childrenOf(variations)),
      ...contractVariationItemReferenceTable.replace(childrenOf(items)),
    ];
  }

  private async read(rows: Rows, reading: ContractQuery): Promise<Contract[]> {
    const company = this.companies.currentCompany();
    const contracts = (await this.database.read(contractTable, rows)).map(contract =>
      setCompanyFields(contract, company),
    );
    if (reading.skipChildCollections) return contracts;
    const byUuid = new Map(contracts.map(contract => [contract.uuid, contract]));
    for (const variation of await this.readVariations([...byUuid.keys()], reading))
      byUuid.get(variation.contractUuid)!.variations.push(variation);
    return contracts;
  }

  private async readVariations(
    contractUuids: readonly string[],
    { skipChildCollections, includeAllVariationStatuses }: ContractQuery,
  ): Promise<ContractVariation[]> {
    const wantsAll = !!includeAllVariationStatuses || !this.companies.serverSupports('tasksVivovOvevavLinks');
    const stored = await this.readInSteps(contractVariationTable, contractUuids);
    const variations = stored.filter(({ status }) => wantsAll || status === openStatus);
    if (skipChildCollections) return variations;
    const byUuid = new Map(variations.map(variation => [variation.uuid, variation]));
    for (const item of await this.getItemReferencesForVariations([...byUuid.keys()]))
      byUuid.get(item.contractVariationUuid)!.itemReferences.push(item);
    return variations;
  }

  private async readInSteps<T extends object>(table: Table<T>, parents: readonly string[]): Promise<T[]> {
    const children: T[] = [];
    for (const some of chunks(parents, parentsPerStep))
      children.push(...(await this.database.read(table, table.childrenOf(some))));
    return children;
  }
}

/** A company's quotations, or all its other contracts. */
export function contractsOf(companyUuid: string, quoteMode: boolean): Rows {
  return {
    condition: `companyUuid = ? AND projectStatus IS ${quoteMode ? '' : 'NOT'} ${ContractProjectStatus.quote}`,
    values: [companyUuid],
  };
}
