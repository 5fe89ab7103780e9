import { inject, Service } from '@angular/core';
import { AlertController } from '@ionic/angular';
import { environment } from '../../../environments/environment';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { withChanges } from '../../infrastructure/utils/changes';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { html } from '../../infrastructure/utils/html';
import { Device } from '../../platform/device';
import { AccountCompletion } from '../../services/account/account-completion';
import type { Company } from '../../services/account/company';
import { CompanyDownload } from '../../services/account/company-download';
import { type ActivationReply, Identity } from '../../services/account/identity';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloWhoAmIService } from '../../services/account/marlo-who-am-i.service';
import { UserContexts } from '../../services/account/user-context';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { PageLock } from '../../services/app/page-lock';
import { MarloDatabaseService } from '../../services/database/marlo-database.service';
import { MarloNotificationService } from '../../services/notifications/marlo-notification.service';
import { MarloOutboxService } from '../../services/outbox/marlo-outbox.service';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloRelayService } from '../../services/relay/marlo-relay.service';

/**
 * Exchanges a password for a token, then deletes the data of the previous user. Keeps it if the same user signs in
 * again, for example because the old token has become invalid.
 */
@Service()
export class SignIn {
  private readonly account = inject(AccountCompletion);
  private readonly alertController = inject(AlertController);
  private readonly alerts = inject(MarloAlertService);
  private readonly app = inject(MarloAppService);
  private readonly companies = inject(MarloCompanyService);
  private readonly companyDownload = inject(CompanyDownload);
  private readonly contexts = inject(UserContexts);
  private readonly database = inject(MarloDatabaseService);
  private readonly device = inject(Device);
  private readonly identities = inject(MarloIdentityService);
  private readonly notifications = inject(MarloNotificationService);
  private readonly outbox = inject(MarloOutboxService);
  private readonly pageLock = inject(PageLock);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);
  private readonly whoAmI = inject(MarloWhoAmIService);

  /**
   * Returns true once the user is set up, and false if the user has cancelled or left the page. If it fails after
   * deleting the old data, the home page downloads what is missing.
   */
  async run(userLoginName: string, password: string, say: (progress: string) => void): Promise<boolean> {
    const { isSamePage } = this.contexts.capture();
    const identity = await this.activate(userLoginName, password);
    if (!isSamePage() || !(await this.mayChangeServer(identity))) return false; // nothing has been deleted yet
    await this.pageLock.during(() => this.setUp(identity, say));
    return true;
  }

  private async activate(userLoginName: string, password: string): Promise<Identity> {
    const { manufacturer, model } = this.device.information();
    const reply = await this.relay.call<ActivationReply>(Endpoint.deviceActivation, {
      userLoginName,
      activationCode: password.replace(/\W/g, ''),
      deviceName: `${manufacturer} ${model}`,
      applicationId: environment.brimleyWebApiId,
    });
    if (reply.StatusCode == null)
      throw new UserFacingError('Login Failed', 'The server sent an empty reply. Please try again.');
    if (reply.StatusCode !== RelayResponseStatusCode.success)
      throw new UserFacingError('Login Failed', 'Username or Password incorrect');
    const encryptedToken = this.database.encryptToken(reply.Token);
    if (!encryptedToken || this.database.decryptToken(encryptedToken) !== reply.Token) {
      const details = 'API Token was in an unusable format (encryption failed). Unable to start.';
      throw new UserFacingError('Fatal Exception', details);
    }
    return Identity.fromActivation(encryptedToken, reply);
  }

  /**
   * Asks before documents are deleted because the server has another address. If the same user signs in again, this
   * comes as a surprise: the office may have moved its server.
   */
  private async mayChangeServer({ userId, customerNumber, instanceUri }: Identity): Promise<boolean> {
    const previous = await this.identities.getOne();
    const isSameUser = userId === previous?.userId && customerNumber === previous.customerNumber;
    const unsent = isSameUser && instanceUri !== previous.instanceUri && (await this.outbox.describeUnsent());
    if (!unsent) return true;
    return this.alerts.ask(
      'Another Server',
      html`The address of your company's server has changed since you last signed in. If you continue, the items in your
        Outbox will be deleted: <strong>${unsent}</strong>.<br /><br />Cancel if you want to send them first.`,
      'Delete',
      'danger',
    );
  }

  private async setUp(identity: Identity, say: (progress: string) => void): Promise<void> {
    say('Setting up...');
    const previous = await this.identities.getOne(); // after a failed attempt, no user is in memory
    const known = previous?.account === identity.account ? previous : undefined;
    if (!known) {
      this.identities.clear();
      this.app.outstandingApprovalAction.set(null);
      await this.database.trash();
    }

    say('Saving your details...');
    await this.identities.save(known ? withNewToken(known, identity) : identity);
    this.notifications.subscribe(true);

    say('Checking your permissions...');
    await this.whoAmI.refresh();
    await this.account.checkInstanceVersion({ suppressErrors: false }); // if it fails, the app asks again later

    say('Getting Companies...');
    await this.companyDownload.refresh();
    const company = await this.chooseCompany(this.companies.companies());

    say('Done!');
    if (company) this.companies.setCurrentCompany(company);
    await this.app.saveAppSettings();
  }

  private async chooseCompany(companies: readonly Company[]): Promise<Company | undefined> {
    if (!companies.length) {
      this.toasts.error(
        'No Companies',
        "Your credentials were accepted but you don't appear to have access to any companies.",
      );
    }
    if (companies.length < 2) return companies[0];
    const { selectedCompanyUuid } = this.app.appSettings();
    const last = companies.find(({ uuid }) => uuid === selectedCompanyUuid); // undefined for a new user
    const suggested = last ?? companies[0];
    const alert = await this.alertController.create({
      header: 'Welcome to Brimley!',
      message: 'Choose a Company to work on',
      backdropDismiss: false,
      inputs: companies.map(company => ({
        type: 'radio',
        label: company.name,
        value: company.uuid,
        checked: company === suggested,
      })),
      buttons: ['Confirm'],
    });
    await alert.present();
    const { data } = await alert.onDidDismiss<{ values: string }>();
    return companies.find(({ uuid }) => uuid === data?.values);
  }
}

/** Keeps the user's name and rights. If the connection breaks before they are downloaded, the menu still works. */
function withNewToken(user: Identity, activated: Identity): Identity {
  const { accessToken, relayChannel, customerName, customerBlocked, instanceDescription } = activated;
  const activation = { accessToken, relayChannel, customerName, customerBlocked, instanceDescription };
  // Without a push token, the app registers this device for notifications again, with the new access token.
  return withChanges(user, { ...activation, pushToken: null });
}
