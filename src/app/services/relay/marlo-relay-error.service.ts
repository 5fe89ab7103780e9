import { Service } from '@angular/core';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import { removeBrimleyErrorFormatting } from '../../infrastructure/utils/back-office-texts';
import { CompanyRecords } from '../account/company-records';
import { RelayError, relayErrorTable } from './relay-error';

/** The error log: every company's failed requests, for its users and for support. */
@Service()
export class MarloRelayErrorService extends CompanyRecords<RelayError> {
  protected readonly table = relayErrorTable;

  /** Newest first. Rejects if there is no current company. */
  override async getAll(): Promise<RelayError[]> {
    this.companies.requireCurrentCompany();
    return (await super.getAll()).reverse();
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

  deleteOne(uuid: string): Promise<void> {
    return this.database.executeTogether([relayErrorTable.deleteWhere('uuid', [uuid])]);
  }

  /** Deletes the current company's entries. */
  async deleteAll(): Promise<void> {
    this.companies.requireCurrentCompany();
    await this.database.executeTogether(this.deletionWhere('TRUE'));
  }
}
