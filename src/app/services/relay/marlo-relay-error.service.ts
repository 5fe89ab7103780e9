import { inject, Service } from '@angular/core';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import { TableName } from '../../infrastructure/enums/table-name';
import { removeBrimleyErrorFormatting } from '../../infrastructure/utils/back-office-texts';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { RelayError, relayErrorTable } from './relay-error';

/** The error log: every company's failed requests, for its users and for support. */
@Service()
export class MarloRelayErrorService {
  private readonly database = inject(MarloDatabaseService);
  private readonly companies = inject(MarloCompanyService);

  /** The current company's entries, newest first. */
  async getAll(): Promise<RelayError[]> {
    const rows = await this.database.executeSQL(
      `SELECT * FROM ${TableName.relayError} WHERE companyUuid = ? ORDER BY dateRecorded DESC, rowid DESC`,
      this.companies.requireCurrentCompany().uuid,
    );
    return rows.map(row => RelayError.fromDataItem(row));
  }

  logWithUrl(
    message: string,
    url: string,
    requestType: Endpoint,
    company = this.companies.currentCompany(),
  ): Promise<void> {
    const entry = Object.assign(new RelayError(), {
      url,
      requestType,
      companyUuid: company?.uuid ?? '',
      message: removeBrimleyErrorFormatting(message),
      dateRecorded: new Date().toISOString(),
    });
    return this.database.executeTogether(relayErrorTable.replace([entry]));
  }

  async deleteOne(uuid: string): Promise<void> {
    await this.database.executeSQL(`DELETE FROM ${TableName.relayError} WHERE uuid = ?`, uuid);
  }

  /** Deletes the current company's entries. */
  async deleteAll(): Promise<void> {
    await this.database.executeSQL(
      `DELETE FROM ${TableName.relayError} WHERE companyUuid = ?`,
      this.companies.requireCurrentCompany().uuid,
    );
  }
}
