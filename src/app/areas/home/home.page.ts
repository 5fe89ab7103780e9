import { Component, computed, effect, inject, signal } from '@angular/core';
import type { ViewDidEnter } from '@ionic/angular';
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
import { ScreenOrientation } from '../../platform/screen-orientation';
import { MarloAccessService } from '../../services/account/marlo-access.service';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloLayoutService } from '../../services/app/marlo-layout.service';
import { StartUp } from '../../services/app/start-up';
import { MarloOutboxService } from '../../services/outbox/marlo-outbox.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloContractService } from '../../services/reference/marlo-contract.service';
import { menuFor, type MenuItem } from './home-menu';

/** The main menu, or the reason why it is not available. */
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
export class HomePage implements ViewDidEnter {
  private readonly contracts = inject(MarloContractService);
  private readonly navigation = inject(NavController);
  private readonly orientation = inject(ScreenOrientation);
  private readonly outbox = inject(MarloOutboxService);
  private readonly platform = inject(Platform);
  private readonly toasts = inject(MarloToastsService);
  protected readonly access = inject(MarloAccessService);
  protected readonly company = inject(MarloCompanyService);
  protected readonly identity = inject(MarloIdentityService);
  protected readonly layout = inject(MarloLayoutService);
  protected readonly startUp = inject(StartUp);

  protected readonly platformName = this.platform.is('ios') ? 'iOS' : 'Android';
  /** Screen locks, named as in the device's own settings. */
  protected readonly screenLocks = this.platform.is('ios')
    ? ['Face/Touch ID', 'Passcode']
    : ['Fingerprint', 'Password', 'PIN', 'Pattern', 'Swipe'];
  protected readonly contractDisplayString = signal('');

  protected readonly userName = computed(() => {
    const identity = this.identity.identity();
    const employee = this.identity.userEmployeeRecord();
    if (!identity) return '(unknown)';
    if (employee) return employee.name || '(unknown)';
    return identity.brimleyDisplayName || identity.brimleyUserId || 'Tap to continue';
  });

  protected readonly menu = computed(() => {
    const isOpen = !!this.identity.accessTokenIsValid() && !this.access.accountIsLocked();
    return menuFor(this.identity, isOpen);
  });

  constructor() {
    effect(() => {
      // Loaded again at every start-up: the contract may have changed too.
      const company = this.company.currentCompany();
      if (company) void this.showDefaultContract(company.defaultContractId);
    });
  }

  ionViewDidEnter(): void {
    void this.orientation.lockToPortrait();
  }

  private async showDefaultContract(uuid: string | null): Promise<void> {
    try {
      const contract = uuid ? await this.contracts.getOne(uuid) : null;
      this.contractDisplayString.set(contract?.displayText || 'Always Ask');
    } catch (error) {
      this.toasts.reportError(error);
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
