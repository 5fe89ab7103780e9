import { computed, inject, Service, signal } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Given } from '../../../infrastructure/database/table';
import { CompanyRecords, firstOf } from '../../../services/account/company-records';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { type DownloadedList, recordsMatchedBy } from '../../../services/relay/downloaded-list';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { ListRefusal, UnreadableList } from '../../../services/relay/relay-failure';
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
  private readonly downloads = inject(MarloDownloadService);
  private readonly toasts = inject(MarloToastsService);
  protected readonly table = contractEnquiryTable;
  override readonly stamp = enquiries.stamp;

  /** The companies whose contracts are being downloaded. */
  private readonly downloading = signal<readonly string[]>([]);
  readonly isDownloading = computed(() => this.downloading().includes(this.companies.currentCompany()?.uuid ?? ''));

  /** Finds a contract of any company, not only the current one. */
  getOne(uuid: string): Promise<ContractEnquiry | null> {
    return firstOf(this.getFromAnyCompany('uuid = ?', uuid));
  }

  async count(): Promise<number> {
    const sql = `SELECT count(*) AS count FROM ${this.table.name} WHERE companyUuid = ?`;
    return Number((await this.database.executeSQL(sql, [this.companies.currentCompany()?.uuid ?? null]))[0]!['count']);
  }

  /** Shows an error on failure. Does nothing if the contracts are already being downloaded. */
  async download(): Promise<void> {
    const { uuid } = this.companies.requireCurrentCompany();
    if (this.isDownloading()) return;
    this.downloading.update(companies => [...companies, uuid]);
    try {
      await this.downloads.download(enquiries, { isQuiet: true });
    } catch (error) {
      if (error instanceof ListRefusal && !(error instanceof UnreadableList))
        this.toasts.info('No Data', 'There is no Contract Enquiry information');
      else this.toasts.reportError(error);
    }
    this.downloading.update(companies => companies.filter(other => other !== uuid));
  }
}
