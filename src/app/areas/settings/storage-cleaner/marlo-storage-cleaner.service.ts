import { inject, Service } from '@angular/core';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { clearedStamps, cleanUpStatements } from './clean-up-statements';
import type { CompanyCleanUpSetting } from './company-clean-up-setting';

/** Makes room on the device. */
@Service()
export class MarloStorageCleanerService {
  private readonly companies = inject(MarloCompanyService);
  private readonly database = inject(MarloDatabaseService);

  /** Deletes what is chosen of the current company's data, all of it or nothing. A failure has been told. */
  async clean(setting: CompanyCleanUpSetting): Promise<void> {
    const company = this.companies.requireCurrentCompany();
    await this.companies.store(company, clearedStamps(setting), cleanUpStatements(setting, company.uuid));
    await this.database.compact();
  }
}
