import { Component, computed, inject, signal, type Type } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonItem,
  IonLabel,
  IonNote,
  IonSpinner,
  IonTitle,
  IonToolbar,
  type ViewDidEnter,
  type ViewDidLeave,
} from '@ionic/angular';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { MarloSegmentsComponent, type Segment } from '../../components/mlo-segments/mlo-segments.component';
import { StorageCleanerMode } from '../../infrastructure/enums/storage-cleaner-mode';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloRelayErrorService } from '../../services/relay/marlo-relay-error.service';
import type { RelayError } from '../../services/relay/relay-error';
import { RelayErrorsPage } from '../error-log/relay-errors.page';
import { AboutComponent } from './about/about.component';
import { AccountToolsComponent } from './account/account-tools.component';
import { PushControls } from './account/push-controls';
import { DisplayOptionsComponent } from './options/display-options.component';
import { StorageCleanerPage } from './storage-cleaner/storage-cleaner.page';

type Part = 'options' | 'about' | 'account';

/** How the app looks, what it runs on, and the tools for the user's account. */
@Component({
  selector: 'app-settings',
  imports: [
    AboutComponent,
    AccountToolsComponent,
    DisplayOptionsComponent,
    IonBackButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonItem,
    IonLabel,
    IonNote,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloIconComponent,
    MarloSegmentsComponent,
  ],
  providers: [PushControls],
  templateUrl: './settings.page.html',
  styleUrl: './settings.page.css',
})
export class SettingsPage implements ViewDidEnter, ViewDidLeave {
  private readonly companies = inject(MarloCompanyService);
  private readonly errors = inject(MarloRelayErrorService);
  private readonly modals = inject(MarloModalService);
  private readonly toasts = inject(MarloToastsService);

  protected readonly segments: readonly Segment<Part>[] = [
    { value: 'options', text: 'Options' },
    { value: 'about', text: 'About' },
    { value: 'account', text: 'Account' },
  ];
  protected readonly showSegment = signal<Part>('options');
  protected readonly isMasked = signal(true);
  /** The current company's error log. */
  protected readonly relayErrors = signal<readonly RelayError[]>([]);

  private readonly once = skipWhileBusy();
  private readonly isShown = signal(false);
  private readonly isCovered = signal(false);
  protected readonly isInSight = computed(() => this.isShown() && !this.isCovered());

  ionViewDidEnter(): void {
    this.isShown.set(true);
    this.isMasked.set(false);
    void this.readErrors();
  }

  /** Not `ionViewWillLeave`, which also runs when the user starts to swipe back and then lets go. */
  ionViewDidLeave(): void {
    this.isShown.set(false);
  }

  /** If the log can't be read, the old entries stay. */
  protected async readErrors(): Promise<void> {
    if (!this.companies.currentCompany()) return;
    const errors = await this.errors.getAll().catch(this.toasts.reportError);
    if (errors) this.relayErrors.set(errors);
  }

  protected showRelayErrors(): Promise<void> {
    return this.openDialog(RelayErrorsPage);
  }

  protected trashStorage(): Promise<void> {
    return this.openDialog(StorageCleanerPage, { mode: StorageCleanerMode.trash });
  }

  /** Opens a dialog, and reads the error log again afterwards, as the user may have cleared it there. */
  private async openDialog(component: Type<unknown>, props?: object): Promise<void> {
    await this.once(async () => {
      this.isCovered.set(true);
      await this.modals.show(component, props);
      this.isCovered.set(false);
      await this.readErrors();
    });
  }
}
