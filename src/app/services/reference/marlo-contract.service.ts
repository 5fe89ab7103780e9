import { inject, Service } from '@angular/core';
import type { Rows, Statement } from '../../infrastructure/database/sql';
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
  isQuotation,
} from './contract';
import { childrenOf, StoredFamilies } from './contract-families';

/** Contracts of different types can have the same number. */
export type NamedContract = Pick<Contract, 'contractNumber' | 'contractType'>;

/** The status of variations that are open to work. Only back offices that can link tasks to items send one. */
const openStatus = 1;

/**
 * The contracts and quotations on the device. Variations are loaded separately, as they can have thousands of items.
 */
@Service()
export class MarloContractService extends CompanyRecords<Contract> {
  protected readonly table = contractTable;
  override readonly stamp = 'contractsRefreshed';
  private readonly lists = inject(ListStore);
  private readonly families = inject(StoredFamilies);

  getOne(uuid: string): Promise<Contract | null> {
    return firstOf(this.read({ condition: 'uuid = ?', values: [uuid] }));
  }

  /** One of the current company's contracts or, if none matches, quotations. Ignores the type if it is null. */
  async getOneByNumberAndType({ contractNumber, contractType }: NamedContract): Promise<Contract | null> {
    const condition = 'contractNumber = ? AND companyUuid = ? AND (? IS NULL OR contractType = ?)';
    const company = this.companies.requireCurrentCompany();
    const values = [contractNumber, company.uuid, contractType, contractType];
    const found = await this.read({ condition, values });
    return found.find(contract => !isQuotation(contract)) ?? found[0] ?? null;
  }

  /** The current company's contracts, or its quotations. */
  override async getAll({ quoteMode = false } = {}): Promise<Contract[]> {
    return this.read(contractsOf(this.companies.requireCurrentCompany().uuid, quoteMode));
  }

  /** Leaves out variations that are closed to new work, unless all are requested. Doesn't load items. */
  async getVariationsForContract(
    contractUuid: string,
    { includeAllVariationStatuses = false } = {},
  ): Promise<ContractVariation[]> {
    const wantsAll = includeAllVariationStatuses || !this.companies.serverSupports('tasksVivovOvevavLinks');
    const stored = await this.database.read(contractVariationTable, contractVariationTable.childrenOf([contractUuid]));
    return stored.filter(({ status }) => wantsAll || status === openStatus);
  }

  /** Finds a variation that is open to work, and loads its items. */
  async getVariationByNumber(variationNumber: number | null, contractUuid: string): Promise<ContractVariation | null> {
    const variations = await this.getVariationsForContract(contractUuid);
    const variation = variations.find(({ number }) => number === variationNumber);
    if (!variation) return null;
    variation.itemReferences = await this.getItemReferencesForVariations([variation.uuid]);
    return variation;
  }

  /** Leaves out items without a reference: documents and tasks name their item by it, so they can't use them. */
  getItemReferencesForVariations(variationUuids: readonly string[]): Promise<ContractVariationItemReference[]> {
    const table = contractVariationItemReferenceTable;
    const { condition, values } = table.childrenOf(variationUuids);
    return this.database.read(table, { condition: `${condition} AND trim(itemReference) <> ''`, values });
  }

  /**
   * Stores a contract and replaces its variations, so it must have all of them with their items, as after a download.
   * Known variations and items keep their keys.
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

  private async read(rows: Rows): Promise<Contract[]> {
    const company = this.companies.currentCompany();
    return (await this.database.read(contractTable, rows)).map(contract => setCompanyFields(contract, company));
  }
}

/** A company's quotations, or all its other contracts. */
export function contractsOf(companyUuid: string, quoteMode: boolean): Rows {
  return {
    condition: `companyUuid = ? AND projectStatus IS ${quoteMode ? '' : 'NOT'} ${ContractProjectStatus.quote}`,
    values: [companyUuid],
  };
}
