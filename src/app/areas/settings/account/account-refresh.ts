import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../../infrastructure/enums/relay';
import { html } from '../../../infrastructure/utils/html';
import { joinWhileBusy } from '../../../infrastructure/utils/concurrency';
import { messageOf, ReportedError, UserFacingError } from '../../../infrastructure/utils/errors';
import { versionFromReply } from '../../../services/account/brimley-version';
import { CompanyDownload } from '../../../services/account/company-download';
import type { WhoAmIReply } from '../../../services/account/identity';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { UserContexts } from '../../../services/account/user-context';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloLoaderService, type Say } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { Refusal } from '../../../services/relay/relay-failure';
import type { RelayReply } from '../../../services/relay/relay-reply';

/** How long the last progress message stays visible, in milliseconds. */
const readingTime = 300;

/** Brings the user's rights, the server's version and the companies' parameters up to date. */
@Service()
export class AccountRefresh {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly companyDownload = inject(CompanyDownload);
  private readonly contexts = inject(UserContexts);
  private readonly identities = inject(MarloIdentityService);
  private readonly loader = inject(MarloLoaderService);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);

  /** Asks the user first and shows the result. Returns false if the refresh fails; what was stored until then stays. */
  readonly run = joinWhileBusy(() => this.start());

  private async start(): Promise<boolean> {
    const agrees = await this.alerts.ask(
      'Refresh Account',
      html`This will get the latest settings and defaults from the Brimley server. <br /><br />
        <strong>No data will be lost</strong> (unless you no longer have access to it). <br />
        <br />
        Continue?`,
      'Refresh',
    );
    if (!agrees) return true;
    try {
      const hasCompanies = await this.loader.during(
        'Checking server version...',
        say => this.refresh(say),
        readingTime,
      );
      if (hasCompanies) this.toasts.success('All Done!', html`Settings &amp; Defaults updated successfully`);
      else this.toasts.warning('All Done, But...', "The server didn't return any companies");
      return true;
    } catch (error) {
      this.tell(error);
      return false;
    }
  }

  private async refresh(say: Say): Promise<boolean> {
    const { assertSameUser } = this.contexts.capture();
    await this.refreshVersion();
    assertSameUser();
    say('Getting Account Details...');
    await this.refreshUser(say);
    assertSameUser();
    say('Getting Companies...');
    const onReceived = () => say('Saving Companies...');
    return this.companyDownload.refresh({ keepsOthers: true, suppressErrors: true, onReceived });
  }

  private async refreshVersion(): Promise<void> {
    const askedBy = this.identities.identity()?.accessToken ?? '';
    const reply = await this.ask<{ version: unknown }>(Endpoint.versionCheck).catch(error => {
      // After a refusal, the user's rights are refreshed all the same.
      if (error instanceof Refusal) return { statusCode: undefined, version: undefined };
      throw error;
    });
    const version = versionFromReply(reply.version);
    if (reply.statusCode === RelayResponseStatusCode.success && version)
      await this.identities.editIfStillSignedIn(askedBy, draft => void (draft.instanceVersion = version));
  }

  private async refreshUser(say: Say): Promise<void> {
    const companyId = this.companies.requireCurrentCompany().id;
    const reply = await this.ask<WhoAmIReply>(Endpoint.whoAmI, { companyId });
    say('Saving Account Details...');
    const isAccepted = reply.statusCode === RelayResponseStatusCode.success;
    if (!isAccepted || !(await this.identities.updateWhoAmIDetails(reply)))
      throw new Error(reply.statusMessage || "The server didn't return your account details");
  }

  /** Errors are not shown here: `start` shows one for the whole refresh. */
  private ask<T extends object>(endpoint: Endpoint, payload = {}): Promise<Partial<T & RelayReply>> {
    return this.relay.call<T>(endpoint, payload, { suppressErrors: true });
  }

  private tell(error: unknown): void {
    if (error instanceof ReportedError) return;
    console.error('SETTINGS: The account could not be refreshed', error);
    const reason = error instanceof UserFacingError ? error.reason : messageOf(error);
    this.toasts.error(
      'Something Went Wrong',
      html`Failed to refresh User Settings. Check the error log for more information<br /><br />${reason}`,
    );
  }
}
