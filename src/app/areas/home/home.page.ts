import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import type { ViewDidEnter, ViewDidLeave, ViewWillEnter } from '@ionic/angular';
import { IonAvatar } from '@ionic/angular/ion-avatar';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardSubtitle } from '@ionic/angular/ion-card-subtitle';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { IonNote } from '@ionic/angular/ion-note';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { Platform } from '@ionic/angular/platform';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { TabsMode } from '../../infrastructure/enums/documents';
import { stringIsNullOrEmpty } from '../../infrastructure/utils/text';
import { ScreenOrientation } from '../../platform/screen-orientation';
import { unknownVersion } from '../../services/account/brimley-version';
import { CompanyDownload } from '../../services/account/company-download';
import { MarloAccessService } from '../../services/account/marlo-access.service';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloWhoAmIService } from '../../services/account/marlo-who-am-i.service';
import { UserContexts } from '../../services/account/user-context';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloLayoutService } from '../../services/app/marlo-layout.service';
import { MarloNotificationService } from '../../services/notifications/marlo-notification.service';
import { MarloOutboxService } from '../../services/outbox/marlo-outbox.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloContractService } from '../../services/reference/marlo-contract.service';
import { MarloRelayService } from '../../services/relay/marlo-relay.service';
import { menuFor, type MenuItem, type Sections, sectionsFor } from './home-menu';

const noContract = 'Always Ask';

/** Initialises the app on every visit and shows the main menu. */
@Component({
  selector: 'app-home',
  imports: [
    IonAvatar,
    IonButton,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardSubtitle,
    IonCardTitle,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    IonNote,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloIconComponent,
  ],
  templateUrl: './home.page.html',
  styleUrl: './home.page.css',
})
export class HomePage implements ViewWillEnter, ViewDidEnter, ViewDidLeave {
  private readonly companyDownload = inject(CompanyDownload);
  private readonly contexts = inject(UserContexts);
  private readonly contracts = inject(MarloContractService);
  private readonly navigation = inject(NavController);
  private readonly notifications = inject(MarloNotificationService);
  private readonly orientation = inject(ScreenOrientation);
  private readonly outbox = inject(MarloOutboxService);
  private readonly platform = inject(Platform);
  private readonly relay = inject(MarloRelayService);
  private readonly router = inject(Router);
  private readonly toasts = inject(MarloToastsService);
  private readonly whoAmI = inject(MarloWhoAmIService);
  protected readonly access = inject(MarloAccessService);
  protected readonly app = inject(MarloAppService);
  protected readonly company = inject(MarloCompanyService);
  protected readonly identity = inject(MarloIdentityService);
  protected readonly layout = inject(MarloLayoutService);

  protected readonly platformName = this.platform.is('ios') ? 'iOS' : 'Android';
  /** Screen locks, named as in the device's own settings. */
  protected readonly screenLocks = this.platform.is('ios')
    ? ['Face/Touch ID', 'Passcode']
    : ['Fingerprint', 'Password', 'PIN', 'Pattern', 'Swipe'];
  protected readonly initing = signal(true);
  protected readonly contractDisplayString = signal(noContract);
  private readonly sections = signal<Sections | undefined>(undefined);

  protected readonly userName = computed(() => {
    const identity = this.identity.identity();
    const employee = this.identity.userEmployeeRecord();
    if (!identity) return '(unknown)';
    if (employee) return employee.name || '(unknown)';
    return identity.brimleyDisplayName || identity.brimleyUserId || 'Tap to continue';
  });

  protected readonly hasStarted = computed(() => !!this.sections());

  protected readonly menu = computed(() => {
    const isOpen = this.identity.accessTokenIsValid() && !this.access.accountIsLocked();
    const sections = this.sections();
    return sections ? menuFor(sections, isOpen, this.identity, this.company) : [];
  });

  /** Identifies the current visit: `init` must not unmask the page if it ends in a later one. */
  private visit?: symbol;
  /** Access tokens of the users whose version request is still running. */
  private readonly pendingVersionChecks = new Set<string>();

  /** Starts early, so that the menu slides in with the page. A swipe back waits, since it can be cancelled. */
  ionViewWillEnter(): void {
    if (this.router.url.startsWith('/home')) this.start();
  }

  ionViewDidEnter(): void {
    if (!this.visit) this.start();
    void this.orientation.lockToPortrait();
  }

  ionViewDidLeave(): void {
    this.visit = undefined;
    this.app.isMasked.set(true);
  }

  private start(): void {
    this.visit = Symbol();
    this.platform
      .ready()
      .then(() => this.init())
      .catch(this.toasts.reportError);
  }

  /** If it fails before `refreshUI`, the page stays masked and `start` shows the error. */
  async init(): Promise<void> {
    const { visit } = this;
    console.log('HOME - init app...');
    this.initing.set(true);
    await this.app.init();
    this.layout.toggleDarkTheme();
    console.log('HOME - Done! Init IdentitySvc...');
    await this.identity.init();
    console.log('HOME - Done! Build UI...');
    try {
      await this.refreshUI();
    } catch (error) {
      this.toasts.error('An Error Occurred', (error as Error).message);
    }
    if (visit !== this.visit) return;
    this.initing.set(false);
    this.app.isMasked.set(false);
  }

  /** Nothing here waits for the network. */
  private async refreshUI(): Promise<void> {
    this.sections.set(sectionsFor(this.identity, this.company));
    void this.completeSignIn();
    void this.checkInstanceVersion();
    void this.performNotificationCheck();
    await this.access.testDevice();
    this.contractDisplayString.set(await this.readDefaultContract());
  }

  private async readDefaultContract(): Promise<string> {
    const uuid = this.company.currentCompany()?.defaultContractId;
    const contract = uuid ? await this.contracts.getOne(uuid, { skipChildCollections: true }) : null;
    return contract?.displayText || noContract;
  }

  /** If the connection drops during sign-in, the user may end up without rights or companies, and so without a menu. */
  private async completeSignIn(): Promise<void> {
    const identity = this.identity.identity();
    const lacksCompanies = !this.company.companies().length;
    if (!identity || (identity.hasAnyRight && !lacksCompanies)) return;
    const { isSamePage } = this.contexts.capture();
    try {
      if (!identity.hasAnyRight && !(await this.whoAmI.refresh())) return;
      if (lacksCompanies) await this.companyDownload.refresh();
      if (!isSamePage()) return; // the next visit starts with what has been stored
      const [company, ...others] = this.company.companies();
      if (lacksCompanies && company && !others.length) {
        this.company.setCurrentCompany(company);
        await this.app.saveAppSettings();
      }
      await this.identity.init();
      this.sections.set(sectionsFor(this.identity, this.company));
    } catch (error) {
      this.toasts.reportError(error);
    }
  }

  /** Asks once per run of the app, and on every visit while the version is unknown: features depend on it. */
  private async checkInstanceVersion(): Promise<void> {
    const identity = this.identity.identity();
    if (!identity || this.pendingVersionChecks.has(identity.accessToken)) return;
    if (this.app.hasCheckedInstanceVersion && identity.instanceVersion !== unknownVersion) return;

    this.pendingVersionChecks.add(identity.accessToken);
    const version = await this.relay.checkInstanceVersion();
    this.pendingVersionChecks.delete(identity.accessToken);
    this.app.hasCheckedInstanceVersion = true;
    if (stringIsNullOrEmpty(version)) return;
    const isSameUser = await this.identity.editIfStillSignedIn(identity.accessToken, draft => {
      draft.instanceVersion = version;
    });
    if (!isSameUser) return;
    this.company.setInstanceVersion(version);
    // Without a version the menu lacks almost everything. Otherwise it changes only at the next visit.
    if (identity.instanceVersion === unknownVersion) this.sections.set(sectionsFor(this.identity, this.company));
  }

  private async performNotificationCheck(): Promise<void> {
    try {
      await this.notifications.init();
      if (this.identity.identity()?.pushNotificationsEnabled) this.notifications.subscribe(true);
    } catch (error) {
      console.error('HOME - Push notifications could not be set up', error);
    }
  }

  protected open({ path, outboxMode }: Pick<MenuItem, 'path' | 'outboxMode'>): void {
    if (outboxMode !== undefined) {
      this.outbox.mode.set(outboxMode);
      this.outbox.tabsMode.set(TabsMode.all);
    }
    void this.navigation.navigateForward(path);
  }
}
