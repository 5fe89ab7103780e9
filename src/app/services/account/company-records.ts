import { inject } from '@angular/core';
import type { SqlValue } from '../../infrastructure/database/sql';
import type { Table } from '../../infrastructure/database/table';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { MarloCompanyService } from './marlo-company.service';

/** The current company's records of one kind, in the order of the back office's list. */
export abstract class CompanyRecords<T extends object> {
  protected readonly database = inject(MarloDatabaseService);
  protected readonly companies = inject(MarloCompanyService);

  protected abstract readonly table: Table<T>;

  getAll(): Promise<T[]> {
    return this.getWhere('TRUE');
  }

  protected getWhere(condition: string, ...values: SqlValue[]): Promise<T[]> {
    const company = this.companies.currentCompany()?.uuid ?? null;
    return this.getFromAnyCompany(`companyUuid = ? AND ${condition}`, company, ...values);
  }

  protected async getFromAnyCompany(condition: string, ...values: SqlValue[]): Promise<T[]> {
    const rows = await this.database.executeSQL(`SELECT * FROM ${this.table.name} WHERE ${condition}`, values);
    return rows.map(row => this.table.read(row));
  }
}

export async function firstOf<T>(records: Promise<readonly T[]>): Promise<T | null> {
  return (await records)[0] ?? null;
}
