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
import { StatusBar } from '../../platform/status-bar';
import { unknownVersion } from '../../services/account/brimley-version';
import { MarloAccessService } from '../../services/account/marlo-access.service';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloWhoAmIService } from '../../services/account/marlo-who-am-i.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloLayoutService } from '../../services/app/marlo-layout.service';
import { MarloNotificationService } from '../../services/notifications/marlo-notification.service';
import { MarloOutboxService } from '../../services/outbox/marlo-outbox.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloContractService } from '../../services/reference/marlo-contract.service';
import { MarloRelayService } from '../../services/relay/marlo-relay.service';
import { menuFor, type MenuItem, type Sections, sectionsFor } from './home-menu';

const noContract = 'Always Ask';

/** Starts the app up at every visit, and leads to everything else. */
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
  private readonly contracts = inject(MarloContractService);
  private readonly navigation = inject(NavController);
  private readonly notifications = inject(MarloNotificationService);
  private readonly orientation = inject(ScreenOrientation);
  private readonly outbox = inject(MarloOutboxService);
  private readonly platform = inject(Platform);
  private readonly relay = inject(MarloRelayService);
  private readonly router = inject(Router);
  private readonly statusBar = inject(StatusBar);
  private readonly toasts = inject(MarloToastsService);
  private readonly whoAmI = inject(MarloWhoAmIService);
  protected readonly access = inject(MarloAccessService);
  protected readonly app = inject(MarloAppService);
  protected readonly company = inject(MarloCompanyService);
  protected readonly identity = inject(MarloIdentityService);
  protected readonly layout = inject(MarloLayoutService);

  protected readonly platformName = this.platform.is('ios') ? 'iOS' : 'Android';
  /** The ways to lock a screen, by the names that the device's own settings give them. */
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

  /** The visit under way: a start-up that outlasts its own changes nothing in the next. */
  private visit?: symbol;
  /** The identities, by their tokens, for which the back office is being asked its version. */
  private readonly versionsAskedFor = new Set<string>();

  /** Begins while the page slides in, so that the menu is there with it. A swipe back may yet be let go: that waits. */
  ionViewWillEnter(): void {
    if (this.router.url.startsWith('/home')) this.start();
  }

  ionViewDidEnter(): void {
    if (!this.visit) this.start();
    void this.orientation.lockToPortrait();
    setTimeout(() => void this.statusBar.showLightContent(), 100); // the splash screen's own style comes first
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
      .catch(this.toasts.unlessTold);
  }

  /** When it fails before the refresh, the user has been told why, and the page stays as it is. */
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
    void this.askForMissingRights();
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

  /** A sign-in that is cut while it asks for them leaves a user without any, and so without a menu. */
  private async askForMissingRights(): Promise<void> {
    if (this.identity.identity()?.hasAnyRight ?? true) return;
    try {
      if (!(await this.whoAmI.refresh())) return;
      await this.identity.init();
      this.sections.set(sectionsFor(this.identity, this.company));
    } catch (error) {
      this.toasts.unlessTold(error);
    }
  }

  /** Asks once in each run, and again at every visit while the version is not known: it opens the features. */
  private async checkInstanceVersion(): Promise<void> {
    const identity = this.identity.identity();
    if (!identity || this.versionsAskedFor.has(identity.accessToken)) return;
    if (this.app.hasCheckedInstanceVersion && identity.instanceVersion !== unknownVersion) return;

    this.versionsAskedFor.add(identity.accessToken);
    const version = await this.relay.checkInstanceVersion();
    this.versionsAskedFor.delete(identity.accessToken);
    this.app.hasCheckedInstanceVersion = true;
    if (stringIsNullOrEmpty(version)) return;
    const isStill = await this.identity.editIfStill(identity.accessToken, draft => {
      draft.instanceVersion = version;
    });
    if (isStill) this.company.setInstanceVersion(version);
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
