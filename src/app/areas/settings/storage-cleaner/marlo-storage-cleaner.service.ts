import { inject, Service } from '@angular/core';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { clearedStamps, cleanUpStatements } from './clean-up-statements';
import type { CompanyCleanUpSetting } from './company-clean-up-setting';

/** Frees space on the device. */
@Service()
export class MarloStorageCleanerService {
  private readonly companies = inject(MarloCompanyService);
  private readonly database = inject(MarloDatabaseService);

  /** Deletes the chosen data of the current company in one transaction. If that fails, shows the error and rejects. */
  async clean(setting: CompanyCleanUpSetting): Promise<void> {
    const company = this.companies.requireCurrentCompany();
    await this.companies.store(company, clearedStamps(setting), cleanUpStatements(setting, company.uuid));
    await this.database.compact();
  }
}
