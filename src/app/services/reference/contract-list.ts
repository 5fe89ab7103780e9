import { inject, Service } from '@angular/core';
import type { Row } from '../../infrastructure/database/sql';
import { chunks, type Given, type Table } from '../../infrastructure/database/table';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { TableName } from '../../infrastructure/enums/table-name';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { usedByUnsent } from '../document/records-in-use';
import { type Download, type DownloadedList, type DownloadedRows, withoutUsed } from '../relay/downloaded-list';
import {
  type Contract,
  type ContractEntry,
  contractsOfReply,
  contractTable,
  contractVariationItemReferenceTable,
  contractVariationTable,
  storedFieldsOf,
} from './contract';
import { childrenOf, type ComparedFamily, type ContractFamilies, StoredFamilies } from './contract-families';
import { contractsOf } from './marlo-contract.service';

/** Small enough that neither the UI nor other statements are noticeably delayed. */
const contractsPerStep = 100;

/**
 * A company's contracts or quotations with all their variations and items, which can be tens of thousands. The final
 * transaction blocks all other statements, so it contains only what differs. Items of new variations are stored before
 * it: nothing refers to them until their variations exist.
 */
@Service()
export class ContractList {
  private readonly database = inject(MarloDatabaseService);
  private readonly families = inject(StoredFamilies);

  of(quoteMode: boolean): DownloadedList<ContractEntry> {
    return {
      name: 'Contracts',
      endpoint: Endpoint.getContracts,
      payload: { quoteMode },
      ...contractsOfReply,
      stamp: quoteMode ? 'quotesRefreshed' : 'contractsRefreshed',
      rows: (entries, download) => this.rowsOf(entries, download, quoteMode),
    };
  }

  private async rowsOf(
    entries: readonly ContractEntry[],
    { company, keysOf }: Download,
    quoteMode: boolean,
  ): Promise<DownloadedRows[]> {
    await this.prepare();
    const stored = contractsOf(company.uuid, quoteMode);
    const keys = await keysOf(contractTable, stored, 'contractNumber', 'contractType');
    const contracts: Given<Contract>[] = [];
    const changed: ContractFamilies = { variations: [], items: [] };
    for (const some of chunks(entries, contractsPerStep)) {
      const next = some.map(entry =>
        storedFieldsOf(entry, {
          uuid: keys.take(entry.contractNumber, entry.contractType),
          companyUuid: company.uuid,
          variationsRefreshed: null, // use the list's time instead, so that unchanged contracts need not be written
        }),
      );
      contracts.push(...next);
      const { variations, items } = await this.families.compare(next);
      const known = new Set(variations.flatMap(family => family.stored.map(({ uuid }) => uuid)));
      await this.writeUnreachable(items.filter(({ parentKey }) => !known.has(parentKey)));
      changed.variations.push(...variations.filter(family => differs(contractVariationTable, family)));
      changed.items.push(
        ...items.filter(family => known.has(family.parentKey) && differs(contractVariationItemReferenceTable, family)),
      );
    }
    const replaces = await withoutUsed(contractTable, stored, keys, usedByUnsent.contracts, keysOf);
    return [
      { table: contractTable, records: contracts, replaces },
      rowsOfFamilies(contractVariationTable, changed.variations),
      rowsOfFamilies(contractVariationItemReferenceTable, changed.items),
    ];
  }

  private async writeUnreachable(items: ContractFamilies['items']): Promise<void> {
    const { sql, values } = contractVariationItemReferenceTable.insertAsText(childrenOf(items));
    if (items.length) await this.database.executeSQL(sql, values);
  }

  private async prepare(): Promise<void> {
    for (const { name, parentColumn } of [contractVariationTable, contractVariationItemReferenceTable])
      await this.database.executeSQL(`CREATE INDEX IF NOT EXISTS ${name}Parent ON ${name} (${parentColumn})`);
    // Clean-ups leave variations without a contract, and interrupted downloads leave items without a variation.
    await this.database.executeSQL(
      `DELETE FROM ${TableName.variation} WHERE contractUuid NOT IN (SELECT uuid FROM ${TableName.contract})`,
    );
    await this.database.executeSQL(
      `DELETE FROM ${TableName.itemReference} WHERE contractVariationUuid NOT IN (SELECT uuid FROM ${TableName.variation})`,
    );
  }
}

/** If the back office sends no children for a parent, the stored ones are kept. */
function differs<T extends object>(table: Table<T>, { children, stored }: ComparedFamily<T>): boolean {
  const isSame = (child: Given<T>, row?: Row) => {
    const written = table.write(child);
    return table.columns.every(column => written[column] === row?.[column]);
  };
  return (
    children.length > 0 &&
    (children.length !== stored.length || !children.every((child, i) => isSame(child, stored[i])))
  );
}

function rowsOfFamilies<T extends object>(table: Table<T>, families: readonly ComparedFamily<T>[]): DownloadedRows<T> {
  const parentKeys = families.map(({ parentKey }) => parentKey);
  return { table, records: childrenOf(families), replaces: table.childrenOf(parentKeys) };
}
