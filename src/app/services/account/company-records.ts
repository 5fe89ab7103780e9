import { inject } from '@angular/core';
import type { Rows, SqlValue, Statement } from '../../infrastructure/database/sql';
import type { Table } from '../../infrastructure/database/table';
import { withChanges } from '../../infrastructure/utils/changes';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { MarloCompanyService, type RefreshStamp } from './marlo-company.service';

/** The child tables by record field. A field holds a list of children, or a single child or null. */
export type ChildTables<T> = { readonly [K in keyof T]?: Table<ChildIn<T[K]> & object> };
type ChildIn<Field> = Field extends readonly (infer Child)[] ? Child : NonNullable<Field>;

/** The current company's records of one kind, in the order in which they were stored. */
export abstract class CompanyRecords<T extends object> {
  protected readonly database = inject(MarloDatabaseService);
  protected readonly companies = inject(MarloCompanyService);

  protected abstract readonly table: Table<T>;
  /** Children are deleted with their parents. */
  protected readonly children: ChildTables<T> = {};
  /** SQL condition for the records of this store, if it shares the table with another one. */
  protected readonly among: string = 'TRUE';
  /** The company's field with the time of the last download. Undefined if the records are not downloaded. */
  readonly stamp?: RefreshStamp;

  getAll(): Promise<T[]> {
    return this.getWhere('TRUE');
  }

  /**
   * Returns the statements that delete the records matching this SQL condition, and their children. The caller must run
   * them in one transaction.
   */
  deletionWhere(condition: string): Statement[] {
    return this.deletionOf(this.ownRows(condition));
  }

  protected getWhere(condition: string, ...values: SqlValue[]): Promise<T[]> {
    return this.database.read(this.table, this.ownRows(condition, values));
  }

  protected getFromAnyCompany(condition: string, ...values: SqlValue[]): Promise<T[]> {
    return this.database.read(this.table, { condition, values });
  }

  /** Adds the children to these records. Reads each child table only once, however many records there are. */
  protected async readChildren<Parent extends T & { readonly uuid: string }>(
    parents: readonly Parent[],
  ): Promise<Parent[]> {
    const uuids = parents.map(({ uuid }) => uuid);
    const families = await Promise.all(
      this.childFields.map(async ([field, table]) => {
        const { sql, values } = table.select(table.childrenOf(uuids));
        const rows = Map.groupBy(await this.database.executeSQL(sql, values), row => row[table.parentColumn]);
        return { field, childrenOf: (uuid: string) => rows.get(uuid)?.map(row => table.read(row)) ?? [] };
      }),
    );
    return parents.map(parent => {
      const fields = families.map(({ field, childrenOf }) => {
        const children = childrenOf(parent.uuid);
        return [field, Array.isArray(parent[field]) ? children : (children[0] ?? null)];
      });
      return withChanges(parent, Object.fromEntries(fields) as Partial<Parent>);
    });
  }

  protected get childFields(): [field: keyof T, table: Table<object>][] {
    return Object.entries(this.children) as unknown as [keyof T, Table<object>][];
  }

  protected childTables(): Table<object>[] {
    return this.childFields.map(([, table]) => table);
  }

  protected deletionOf({ condition, values }: Rows): Statement[] {
    const { name } = this.table;
    const deletedKeys = `SELECT uuid FROM ${name} WHERE ${condition}`;
    return [
      ...this.childTables().map(child => ({
        sql: `DELETE FROM ${child.name} WHERE ${child.parentColumn} IN (${deletedKeys})`,
        values,
      })),
      { sql: `DELETE FROM ${name} WHERE ${condition}`, values },
    ];
  }

  private ownRows(condition: string, values: readonly SqlValue[] = []): Rows {
    const company = this.companies.currentCompany()?.uuid ?? null;
    return { condition: `companyUuid = ? AND ${this.among} AND ${condition}`, values: [company, ...values] };
  }
}

export async function firstOf<T>(records: Promise<readonly T[]>): Promise<T | null> {
  return (await records)[0] ?? null;
}
