import { inject } from '@angular/core';
import type { SqlValue } from '../../infrastructure/classes/sql';
import type { Table } from '../../infrastructure/classes/table';
import { MarloCompanyService } from '../company/marlo-company.service';
import { MarloDatabaseService } from './marlo-database.service';

/** The current company's records of one kind, in the order of the back office's list. */
export abstract class CompanyRecords<T extends object> {
  protected readonly database = inject(MarloDatabaseService);
  private readonly companies = inject(MarloCompanyService);

  protected abstract readonly table: Table<T>;

  getAll(): Promise<T[]> {
    return this.getWhere('TRUE');
  }

  protected async getWhere(condition: string, ...values: SqlValue[]): Promise<T[]> {
    const rows = await this.database.executeSQL(
      `SELECT * FROM ${this.table.name} WHERE companyUuid = ? AND ${condition}`,
      [this.companies.currentCompany()?.uuid ?? null, ...values],
    );
    return rows.map(row => this.table.read(row));
  }

  protected async getFirstWhere(condition: string, ...values: SqlValue[]): Promise<T | null> {
    return (await this.getWhere(condition, ...values))[0] ?? null;
  }
}
