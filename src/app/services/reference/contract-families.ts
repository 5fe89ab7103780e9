import { inject, Service } from '@angular/core';
import type { Row } from '../../infrastructure/database/sql';
import type { Given, Table } from '../../infrastructure/database/table';
import { neighbouringUuids } from '../../infrastructure/utils/uuid';
import { MarloDatabaseService } from '../database/marlo-database.service';
import {
  type Contract,
  type ContractVariation,
  type ContractVariationItemReference,
  contractVariationItemReferenceTable,
  contractVariationTable,
} from './contract';

/** The children of one parent. */
interface Family<T> {
  readonly parentKey: string;
  readonly children: readonly Given<T>[] | null | undefined;
}

/** The children with their keys, and the rows stored for the same parent. */
export interface ComparedFamily<T> extends Family<T> {
  readonly children: readonly (Given<T> & { readonly uuid: string })[];
  readonly stored: readonly Row[];
}

export interface ContractFamilies {
  readonly variations: ComparedFamily<ContractVariation>[];
  readonly items: ComparedFamily<ContractVariationItemReference>[];
}

/** Matches downloaded variations and items with stored ones, so that they keep the keys that other records refer to. */
@Service()
export class StoredFamilies {
  private readonly database = inject(MarloDatabaseService);

  async compare(contracts: readonly (Given<Contract> & { uuid: string })[]): Promise<ContractFamilies> {
    const newKey = neighbouringUuids();
    const variations = await this.find(
      contractVariationTable,
      'number',
      contracts.map(contract => ({ parentKey: contract.uuid, children: contract.variations })),
      newKey,
    );
    const items = await this.find(
      contractVariationItemReferenceTable,
      'itemReference',
      childrenOf(variations).map(variation => ({ parentKey: variation.uuid, children: variation.itemReferences })),
      newKey,
    );
    return { variations, items };
  }

  private async find<T extends object, C extends string>(
    table: Table<T, C>,
    name: C & keyof T,
    families: readonly Family<T>[],
    newKey: () => string,
  ): Promise<ComparedFamily<T>[]> {
    const parentKeys = families.map(({ parentKey }) => parentKey);
    const { sql, values } = table.select(table.childrenOf(parentKeys));
    const rows = Map.groupBy(await this.database.executeSQL(sql, values), row => row[table.parentColumn]);
    return families.map(({ parentKey, children }) => {
      const stored = rows.get(parentKey) ?? [];
      const left = [...stored];
      const takeKey = (child: Given<T>) => {
        const i = left.findIndex(row => String(row[name] ?? '') === String(child[name] ?? ''));
        return i < 0 ? newKey() : String(left.splice(i, 1)[0]![table.key]);
      };
      const known = (children ?? []).map(child => ({
        ...child,
        uuid: takeKey(child),
        [table.parentColumn]: parentKey,
      }));
      return { parentKey, children: known, stored };
    });
  }
}

export function childrenOf<T>(families: readonly ComparedFamily<T>[]): ComparedFamily<T>['children'][number][] {
  return families.flatMap(({ children }) => children);
}
