import { Component, computed, inject, signal } from '@angular/core';
import {
  AlertController,
  IonBackButton,
  IonButton,
  IonButtons,
  IonCard,
  IonCardContent,
  IonCardHeader,
  IonCardSubtitle,
  IonCardTitle,
  IonContent,
  IonHeader,
  IonInput,
  IonSpinner,
  IonTitle,
  IonToolbar,
  NavController,
  type ViewDidEnter,
  type ViewDidLeave,
} from '@ionic/angular';
import { environment } from '../../../environments/environment';
import { BoundTextDirective } from '../../components/bound-text.directive';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { disableSwipeBackWhile } from '../../components/swipe-back';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { DispatchCode, RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { html } from '../../infrastructure/utils/html';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { Device } from '../../platform/device';
import { Company, type CompanyEntry, isCompanyList } from '../../services/account/company';
import { type ActivationReply, Identity } from '../../services/account/identity';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloWhoAmIService } from '../../services/account/marlo-who-am-i.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloNotificationService } from '../../services/notifications/marlo-notification.service';
import { MarloDatabaseService } from '../../services/database/marlo-database.service';
import { MarloOutboxService } from '../../services/outbox/marlo-outbox.service';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloRelayService } from '../../services/relay/marlo-relay.service';
import { serverErrorDetails } from '../../services/relay/relay-failure';
import { fieldsOf, type RelayReply } from '../../services/relay/relay-reply';

/** Signs a user in and deletes the previous user's data from the device. */
@Component({
  selector: 'app-login',
  imports: [
    BoundTextDirective,
    IonBackButton,
    IonButton,
    IonButtons,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardSubtitle,
    IonCardTitle,
    IonContent,
    IonHeader,
    IonInput,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloIconComponent,
  ],
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
})
export class LoginPage implements ViewDidEnter, ViewDidLeave {
  private readonly alerts = inject(AlertController);
  private readonly app = inject(MarloAppService);
  private readonly companies = inject(MarloCompanyService);
  private readonly database = inject(MarloDatabaseService);
  private readonly device = inject(Device);
  private readonly identities = inject(MarloIdentityService);
  private readonly navigation = inject(NavController);
  private readonly notifications = inject(MarloNotificationService);
  private readonly outbox = inject(MarloOutboxService);
  private readonly questions = inject(MarloAlertService);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);
  private readonly whoAmI = inject(MarloWhoAmIService);

  protected readonly isMasked = signal(true);
  /** There are unsent documents, and the user has not agreed yet to lose them. */
  protected readonly locked = signal(false);
  protected readonly beenHereBefore = signal(false);
  protected readonly isBusy = signal(false);
  /** Set from deleting the old data until the new user is set up. The page can't be left meanwhile. */
  readonly isSettingUp = signal(false);

  protected readonly userLoginName = signal('');
  protected readonly activationCode = signal('');
  protected readonly loginText = signal('');
  protected readonly submitEnabled = computed(
    () => !this.isBusy() && !this.locked() && !!this.userLoginName() && !!this.activationCode(),
  );

  private isActive = false;
  private hasAgreedToLoseUnsent = false;

  constructor() {
    disableSwipeBackWhile(this.isSettingUp);
  }

  ionViewDidEnter(): void {
    this.isActive = true;
    void this.checkOutbox();
  }

  /** Not in `ionViewWillLeave`, which also fires for a swipe back that is then cancelled, with no event to undo it. */
  ionViewDidLeave(): void {
    this.isActive = false;
  }

  private async checkOutbox(): Promise<void> {
    try {
      if (!this.identities.accessTokenIsValid()) return;
      this.beenHereBefore.set(true);
      this.locked.set((await this.outbox.getTotalOutboxCount()) > 0);
    } finally {
      this.isMasked.set(false);
    }
  }

  protected async lockPrompt(): Promise<void> {
    this.hasAgreedToLoseUnsent = await this.questions.ask(
      'Are You Sure?',
      html`Are you sure you want to switch user accounts?<br /><br /><strong>This can result in unexpected behaviour</strong>`,
      'Switch',
      'danger',
    );
    if (this.hasAgreedToLoseUnsent) this.locked.set(false);
  }

  protected performLoginChecks(): void {
    if (this.submitEnabled()) void this.login();
  }

  private async login(): Promise<void> {
    this.isBusy.set(true);
    try {
      await this.signIn();
    } catch (error) {
      this.toasts.reportError(error); // whatever has been stored so far is kept
    } finally {
      this.isSettingUp.set(false);
      this.isBusy.set(false);
    }
  }

  private async signIn(): Promise<void> {
    this.loginText.set('Validating credentials...');
    await new Promise(resolve => setTimeout(resolve, 300)); // autocorrect may still change the last word
    if (!(await this.confirmLosingUnsent())) return;

    const { manufacturer, model } = this.device.information();
    const answer = await this.relay.call(Endpoint.deviceActivation, {
      userLoginName: this.userLoginName(),
      activationCode: this.activationCode().replace(/\W/g, ''),
      deviceName: `${manufacturer} ${model}`,
      applicationId: environment.brimleyWebApiId,
    });
    if (!answer.data) throw new UserFacingError('Login Failed', 'The Relay has sent an empty reply. Please try again.');

    const reply = fieldsOf<ActivationReply>(answer);
    if (reply.StatusCode !== RelayResponseStatusCode.success) {
      this.toasts.error('Login Failed', 'Username or Password incorrect');
      return;
    }
    const encryptedToken = this.database.encryptToken(reply.Token);
    if (!encryptedToken || this.database.decryptToken(encryptedToken) !== reply.Token) {
      this.toasts.error('Fatal Exception', 'API Token was in an unusable format (encryption failed). Unable to start.');
      return;
    }

    if (!this.isActive) return; // the user has left the page; nothing has been deleted yet

    this.loginText.set('Setting up...');
    this.isSettingUp.set(true);
    this.identities.clear();
    await this.database.trash();
    await this.processLoginResponse(encryptedToken, reply);
    if (!(await this.refreshAccountDetails(encryptedToken))) return;
    const companies = await this.doCompanyCheck();
    if (companies) await this.setCompanyAndClose(await this.chooseCompany(companies));
  }

  /** Also asks about documents that `checkOutbox` misses: those the user has no rights to and, when signed out, any. */
  private async confirmLosingUnsent(): Promise<boolean> {
    if (this.hasAgreedToLoseUnsent || !(await this.outbox.hasUnsentDocuments())) return true;
    await this.lockPrompt();
    return this.hasAgreedToLoseUnsent;
  }

  private async processLoginResponse(encryptedToken: string, reply: ActivationReply): Promise<void> {
    this.loginText.set('Saving your details...');
    await this.identities.save(Identity.fromActivation(encryptedToken, reply));
    this.app.hasCheckedInstanceVersion = false;
    this.notifications.subscribe(true);
  }

  /** Fetches the user's rights and the back office's version. Returns false if it gets no rights. */
  private async refreshAccountDetails(accessToken: string): Promise<boolean> {
    this.loginText.set('Checking your permissions...');
    if (!(await this.whoAmI.refresh())) return false;
    const version = await this.relay.checkInstanceVersion({ suppressErrors: false }); // if null, home asks again
    if (version)
      await this.identities.editIfStillSignedIn(accessToken, draft => void (draft.instanceVersion = version));
    return true;
  }

  private async doCompanyCheck(): Promise<readonly Company[] | undefined> {
    this.loginText.set('Getting Companies...');
    const reply = fieldsOf<RelayReply & { companies: CompanyEntry[] }>(await this.relay.call(Endpoint.getCompanies));
    if (reply.DispatchCode !== DispatchCode.success) {
      this.toasts.error('Server Error', serverErrorDetails(reply.statusMessage));
      return undefined;
    }
    const companies = reply.companies ?? [];
    if (!isCompanyList(companies)) throw new Error('The list of companies is unreadable');
    await this.companies.saveAll(companies.map(entry => Company.fromServerResponse(entry)));
    return this.companies.companies();
  }

  private async chooseCompany(companies: readonly Company[]): Promise<Company | undefined> {
    if (!companies.length) {
      this.toasts.error(
        'No Companies',
        "Your credentials were accepted but you don't appear to have access to any companies.",
      );
    }
    if (companies.length < 2) return companies[0];
    for (;;) {
      const alert = await this.alerts.create({
        header: 'Welcome to Brimley!',
        message: 'Choose a Company to work on',
        backdropDismiss: false,
        inputs: companies.map(({ name, uuid }, i) => ({ type: 'radio', label: name, value: uuid, checked: i === 0 })),
        buttons: [{ text: 'Confirm', role: 'confirm' }],
      });
      await alert.present();
      const { data, role } = await alert.onDidDismiss<{ values: string }>();
      if (role === 'confirm') return companies.find(({ uuid }) => uuid === data?.values);
      // Something else has closed the alert, such as a tapped notification.
    }
  }

  /** The home page starts up again for the new user. */
  private async setCompanyAndClose(company: Company | undefined): Promise<void> {
    this.loginText.set('Done!');
    if (company) this.companies.setCurrentCompany(company);
    await this.app.saveAppSettings();
    this.isSettingUp.set(false);
    await this.navigation.navigateBack('/home');
  }
}
