import { inject, Service } from '@angular/core';
import { NavController } from '@ionic/angular';
import { OutboxMode, TabsMode } from '../../../infrastructure/enums/documents';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { StartUp } from '../../../services/app/start-up';
import { MarloOutboxService } from '../../../services/outbox/marlo-outbox.service';

/** Opens the outbox of a company, which may not be the one that the user has chosen. */
@Service()
export class OutboxNavigator {
  private readonly companies = inject(MarloCompanyService);
  private readonly identities = inject(MarloIdentityService);
  private readonly navigation = inject(NavController);
  private readonly outbox = inject(MarloOutboxService);
  private readonly startUp = inject(StartUp);

  async open(company: Company): Promise<void> {
    await this.navigation.navigateRoot('/home');
    await this.startUp.whenReady();
    // The home page has made the user's own choice current again. A notification may have switched to this company.
    this.companies.setCurrentCompanyById(company.id);
    await this.identities.findEmployee();
    this.outbox.mode.set(OutboxMode.outbox);
    this.outbox.tabsMode.set(TabsMode.all);
    await this.navigation.navigateForward('/outbox');
  }
}
