import { inject, Service } from '@angular/core';
import { Platform } from '@ionic/angular';
import { environment } from '../../../environments/environment';
import { html } from '../../infrastructure/utils/html';
import { Device } from '../../platform/device';
import { Dialler } from '../../platform/dialler';
import { Mail } from '../../platform/mail';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import type { RelayError } from '../../services/relay/relay-error';
import { buildEmailBody } from './support-report';

/** The log has no limit, but Android opens no mail link longer than a megabyte. */
const maxReportedErrors = 100;

/** Contacts support by phone, or by an e-mail that reports failed requests. */
@Service()
export class SupportContact {
  private readonly alerts = inject(MarloAlertService);
  private readonly app = inject(MarloAppService);
  private readonly companies = inject(MarloCompanyService);
  private readonly device = inject(Device);
  private readonly dialler = inject(Dialler);
  private readonly identities = inject(MarloIdentityService);
  private readonly loaders = inject(MarloLoaderService);
  private readonly mail = inject(Mail);
  private readonly platform = inject(Platform);
  private readonly toasts = inject(MarloToastsService);

  async call(): Promise<void> {
    try {
      await this.dialler.call(environment.supportTelephoneNumber);
    } catch {
      this.toasts.error('Call Failed', "Either this device can't make phone calls or permission was denied.");
    }
  }

  async write(errors: readonly RelayError[]): Promise<void> {
    if (!(await this.canWrite())) return;
    const userInfo = await this.alerts.askForText(
      'Contact Support',
      html`Please enter any additional information you feel may be helpful to Marlo Support. <br /> <br />You'll be able to
        review the email before sending it.`,
      'Continue',
      { placeholder: '(Optional)' },
    );
    if (userInfo !== undefined) await this.handOver(userInfo, errors);
  }

  /** Tells the user if not. Android can hide mail apps from this check, so there a negative result is ignored. */
  private async canWrite(): Promise<boolean> {
    try {
      const canSend = await this.mail.canSend();
      if (!canSend && !this.platform.is('android')) {
        this.tellUnsupported();
        return false;
      }
      if (canSend && !(await this.mail.hasAccount())) {
        this.toasts.error('No Account', "It doesn't look like you have an email account configured.");
        return false;
      }
      return true;
    } catch {
      this.toasts.error(
        'Account Check Failed',
        'We were unable to check for an email account. Please check permissions and try again.',
      );
      return false;
    }
  }

  private async handOver(userInfo: string, errors: readonly RelayError[]): Promise<void> {
    const reporter = {
      device: this.device.information(),
      appVersion: this.app.versionString(),
      company: this.companies.currentCompany()?.name ?? '',
      userId: this.identities.identity()?.userId ?? '',
      userInfo,
    };
    const message = {
      to: environment.supportEmailAddress,
      subject: `Error Report: Brimley for ${this.app.devicePlatformDescription}`,
      body: buildEmailBody(reporter, errors.slice(0, maxReportedErrors), this.mail.takesHtml),
    };
    const receiver = this.platform.is('ios') ? 'Mail' : 'your default mail app';
    try {
      await this.loaders.during(`Handing off to ${receiver}...`, () => this.mail.compose(message));
    } catch (error) {
      console.error('ERROR LOG - The mail app did not open:', error);
      this.tellUnsupported();
    }
  }

  private tellUnsupported(): void {
    this.toasts.error(
      'Not Supported',
      "It doesn't look like this device can send emails. Please check you have an email client / account configured.",
    );
  }
}
