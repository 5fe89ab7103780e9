import { Component, inject, signal } from '@angular/core';
import {
  AlertController,
  type AlertOptions,
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonIcon,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonList,
  IonSpinner,
  IonTitle,
  IonToolbar,
  Platform,
} from '@ionic/angular';
import { environment } from '../../../../environments/environment';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { type RelayError, unknownDate } from '../../../infrastructure/classes/relay-error';
import { endpointContext } from '../../../infrastructure/enums/endpoint';
import { formatDate } from '../../../infrastructure/utils/dates';
import { html } from '../../../infrastructure/utils/html';
import { newLineToBrTag } from '../../../infrastructure/utils/text';
import { Clipboard } from '../../../platform/clipboard';
import { Device } from '../../../platform/device';
import { Dialler } from '../../../platform/dialler';
import { Mail } from '../../../platform/mail';
import { MarloAlertService } from '../../../services/alert/marlo-alert.service';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloCompanyService } from '../../../services/company/marlo-company.service';
import { MarloIdentityService } from '../../../services/identity/marlo-identity.service';
import { MarloLoaderService } from '../../../services/loader/marlo-loader.service';
import { MarloModalService } from '../../../services/modal/marlo-modal.service';
import { MarloRelayErrorService } from '../../../services/relay-error/marlo-relay-error.service';
import { MarloToastsService } from '../../../services/toasts/marlo-toasts.service';
import { buildEmailBody, momentOf } from './support-report';

/** The current company's failed requests, and the ways to support. Opened as a modal. */
@Component({
  selector: 'app-relay-errors',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloIconComponent,
  ],
  templateUrl: './relay-errors.page.html',
  styles: `
    ion-footer ion-toolbar {
      --padding-start: 16px;
    }
  `,
})
export class RelayErrorsPage {
  private readonly alerts = inject(AlertController);
  private readonly app = inject(MarloAppService);
  private readonly clipboard = inject(Clipboard);
  private readonly companies = inject(MarloCompanyService);
  private readonly device = inject(Device);
  private readonly dialler = inject(Dialler);
  private readonly errors = inject(MarloRelayErrorService);
  private readonly identities = inject(MarloIdentityService);
  private readonly loaders = inject(MarloLoaderService);
  private readonly mail = inject(Mail);
  private readonly modals = inject(MarloModalService);
  private readonly platform = inject(Platform);
  private readonly questions = inject(MarloAlertService);
  private readonly toasts = inject(MarloToastsService);

  private readonly isIos = this.platform.is('ios');
  protected readonly isMasked = signal(true);
  protected readonly relayErrors = signal<readonly RelayError[]>([]);

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    try {
      this.relayErrors.set(await this.errors.getAll());
    } finally {
      this.isMasked.set(false);
    }
  }

  protected getTypeDescription({ requestType }: RelayError): string {
    return endpointContext(requestType);
  }

  protected dayOf({ dateRecorded }: RelayError): string {
    if (dateRecorded === unknownDate) return ' (date unknown) ';
    return formatDate(dateRecorded, this.app.appSettings().dateDisplayFormat);
  }

  protected async showError(error: RelayError): Promise<void> {
    const answer = await this.ask({
      header: 'Error Message',
      subHeader: momentOf(error),
      message: String(html`<span class="fixed-width-text">${newLineToBrTag(error.message)}</span>`),
      buttons: [
        { text: 'Copy', role: 'confirm' },
        { text: 'Close', role: 'cancel' },
      ],
    });
    if (answer) await this.copy(error);
  }

  protected async copyError(error: RelayError, row: IonItemSliding): Promise<void> {
    await row.close();
    await this.copy(error);
  }

  private async copy({ message }: RelayError): Promise<void> {
    try {
      await this.clipboard.copy(message);
      this.toasts.success('Copied!', 'Error message copied to clipboard');
    } catch {
      this.toasts.error('Copy Failed', "Couldn't access clipboard");
    }
  }

  protected async deleteError({ uuid }: RelayError, row: IonItemSliding): Promise<void> {
    await row.close();
    const question = 'Are you sure you want to delete this error?';
    if (!(await this.questions.ask('Delete Error', question, 'Delete', 'danger'))) return;
    await this.errors.deleteOne(uuid);
    this.relayErrors.update(errors => errors.filter(error => error.uuid !== uuid));
    this.toasts.success('Deleted', 'Logged Error deleted successfully');
  }

  protected async clearPrompt(): Promise<void> {
    const question = 'Are you sure you want to clear the error log?';
    if (!(await this.questions.ask('Clear Error Log', question, 'Clear', 'danger'))) return;
    await this.errors.deleteAll();
    await this.modals.dismiss();
  }

  protected async call(): Promise<void> {
    try {
      await this.dialler.call(environment.supportTelephoneNumber);
    } catch {
      this.toasts.error('Call Failed', "Either this device can't make phone calls or permission was denied.");
    }
  }

  /** Android may keep its mail apps out of sight: there the report is offered all the same. */
  protected async checkMailAvailable(): Promise<void> {
    try {
      const canSend = await this.mail.canSend();
      if (!canSend && !this.platform.is('android')) {
        this.toasts.error(
          'Not Supported',
          "It doesn't look like this device can send emails. Please check you have an email client / account configured.",
        );
        return;
      }
      if (canSend && !(await this.mail.hasAccount())) {
        this.toasts.error('No Account', "It doesn't look like you have an email account configured.");
        return;
      }
    } catch {
      this.toasts.error(
        'Account Check Failed',
        'We were unable to check for an email account. Please check permissions and try again.',
      );
      return;
    }
    await this.presentEmailAlert();
  }

  private async presentEmailAlert(): Promise<void> {
    const answer = await this.ask<{ userInfo: string }>({
      header: 'Contact Support',
      message: String(
        html`Please enter any additional information you feel may be helpful to Marlo Support. <br /> <br />You'll be able to
          review the email before sending it.`,
      ),
      inputs: [{ name: 'userInfo', type: 'text', placeholder: '(Optional)' }],
      buttons: [
        { text: 'Cancel', role: 'cancel' },
        { text: 'Continue', role: 'confirm' },
      ],
    });
    if (answer) await this.emailSupport(answer.userInfo);
  }

  private async emailSupport(userInfo: string): Promise<void> {
    const isHtml = this.mail.takesHtml;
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
      body: buildEmailBody(reporter, this.relayErrors(), isHtml),
      isHtml,
    };
    const receiver = this.isIos ? 'Mail' : 'your default mail app';
    try {
      await this.loaders.during(`Handing off to ${receiver}...`, () => this.mail.compose(message));
    } catch (error) {
      console.error('ERROR LOG - The mail app did not open:', error);
    }
  }

  /** Gives what was typed, if anything could be, unless the user has declined. */
  private async ask<T = object>(options: AlertOptions): Promise<T | undefined> {
    const alert = await this.alerts.create({ ...options, backdropDismiss: false });
    await alert.present();
    const { role, data } = await alert.onDidDismiss<{ values: T }>();
    return role === 'confirm' ? (data?.values ?? ({} as T)) : undefined;
  }
}
