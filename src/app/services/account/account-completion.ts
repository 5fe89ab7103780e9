import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { stringIsNullOrEmpty } from '../../infrastructure/utils/text';
import { MarloAppService } from '../app/marlo-app.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { type CallOptions, MarloRelayService } from '../relay/marlo-relay.service';
import { unknownVersion } from './brimley-version';
import { CompanyDownload } from './company-download';
import { features } from './features';
import type { Identity } from './identity';
import { MarloCompanyService } from './marlo-company.service';
import { MarloIdentityService } from './marlo-identity.service';
import { MarloWhoAmIService } from './marlo-who-am-i.service';
import { UserContexts } from './user-context';

/** Downloads what the menu depends on, if it is missing or may have changed since the app was last used. */
@Service()
export class AccountCompletion {
  private readonly app = inject(MarloAppService);
  private readonly companies = inject(MarloCompanyService);
  private readonly companyDownload = inject(CompanyDownload);
  private readonly contexts = inject(UserContexts);
  private readonly identities = inject(MarloIdentityService);
  private readonly relay = inject(MarloRelayService);
  private readonly router = inject(Router);
  private readonly toasts = inject(MarloToastsService);
  private readonly whoAmI = inject(MarloWhoAmIService);

  /** Access tokens with which the version has been requested since the app was opened. */
  private readonly versionChecks = new Set<string>();
  /** Access tokens whose sign-ins are being completed. */
  private readonly completions = new Set<string>();

  async run(): Promise<void> {
    await Promise.all([this.completeSignIn(), this.checkInstanceVersion()]).catch(this.toasts.reportError);
  }

  /** If the connection drops during sign-in, the user may end up without rights or companies, and so without a menu. */
  private async completeSignIn(): Promise<void> {
    const identity = this.identities.identity();
    if (!identity || this.completions.has(identity.accessToken)) return;
    this.completions.add(identity.accessToken);
    await this.downloadMissing(identity).finally(() => this.completions.delete(identity.accessToken));
  }

  private async downloadMissing(identity: Identity): Promise<void> {
    // Also true if the office has revoked all rights.
    const lacksRights = !Object.values(features).some(({ right }) => identity[right]);
    const lacksCompanies = !this.companies.companies().length;
    if (!lacksRights && !lacksCompanies) return;
    const { isSameUser } = this.contexts.capture();
    if (lacksRights) await this.whoAmI.refresh();
    if (lacksCompanies) await this.companyDownload.refresh();
    // On other pages, rights and company must not change while the user is working. The next start-up applies them.
    if (!isSameUser() || !this.router.url.startsWith('/home')) return;
    const [company, ...others] = this.companies.companies();
    if (lacksCompanies && company && !others.length) {
      this.companies.setCurrentCompany(company);
      await this.app.saveAppSettings();
    }
    await this.identities.init();
  }

  /** Asks once per run of the app, and again at every start-up while the version is unknown. */
  async checkInstanceVersion(options?: CallOptions): Promise<void> {
    const identity = this.identities.identity();
    if (!identity || this.versionChecks.has(identity.accessToken)) return;
    this.versionChecks.add(identity.accessToken);
    const version = await this.relay.checkInstanceVersion(options);
    if (stringIsNullOrEmpty(version)) {
      if (identity.instanceVersion === unknownVersion) this.versionChecks.delete(identity.accessToken);
      return;
    }
    const isSameUser = await this.identities.editIfStillSignedIn(identity.accessToken, draft => {
      draft.instanceVersion = version;
    });
    if (isSameUser) this.companies.setInstanceVersion(version);
  }
}
