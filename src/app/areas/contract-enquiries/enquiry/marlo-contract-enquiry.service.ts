import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Given } from '../../../infrastructure/database/table';
import { CompanyRecords, firstOf } from '../../../services/account/company-records';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { type DownloadedList, recordsMatchedBy } from '../../../services/relay/downloaded-list';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { type ContractEnquiry, contractEnquiryTable } from './contract-enquiry';

const enquiries: DownloadedList<Given<ContractEnquiry>> = {
  name: 'Contracts',
  endpoint: Endpoint.getContractEnquiry,
  member: 'enquiries',
  stamp: 'contractEnquiryRefreshed',
  rows: recordsMatchedBy('contractTypeLetterAndNumber', contractEnquiryTable),
};

/** The costs and revenue of the current company's contracts, as of the last download. */
@Service()
export class MarloContractEnquiryService extends CompanyRecords<ContractEnquiry> {
  private readonly company = inject(MarloCompanyService).currentCompany;
  private readonly downloads = inject(MarloDownloadService);
  protected readonly table = contractEnquiryTable;

  /** Finds a contract of any company, not only the current one. */
  getOne(uuid: string): Promise<ContractEnquiry | null> {
    return firstOf(this.getFromAnyCompany('uuid = ?', uuid));
  }

  async count(): Promise<number> {
    const sql = `SELECT count(*) AS count FROM ${this.table.name} WHERE companyUuid = ?`;
    return Number((await this.database.executeSQL(sql, [this.company()?.uuid ?? null]))[0]!['count']);
  }

  /** Rejects on failure; the caller tells the user. */
  download(): Promise<void> {
    return this.downloads.download(enquiries, { isQuiet: true });
  }
}
