import { inject, Service, signal } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Platform } from '@ionic/angular/platform';
import { produce } from 'immer';
import type { ApprovalActionType } from '../../infrastructure/enums/approvals';
import { asReported } from '../../infrastructure/utils/errors';
import { AppVersion } from '../../platform/app-version';
import { SplashScreen } from '../../platform/splash-screen';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { AppSettings, appSettingsTable, settingsNotSaved } from './app-settings';

/** A tapped button of an approval notification, waiting for the approvals list. */
export interface OutstandingApprovalAction {
  actionType: ApprovalActionType;
  additionalData: Record<string, unknown>;
}

/** App-wide state: the settings, and the data that a notification passes to the page it opens. */
@Service()
export class MarloAppService {
  private readonly appVersion = inject(AppVersion);
  private readonly database = inject(MarloDatabaseService);
  private readonly platform = inject(Platform);
  private readonly splashScreen = inject(SplashScreen);
  private readonly toasts = inject(MarloToastsService);

  private readonly settings = signal(new AppSettings());
  /** Reloaded at every start-up, so don't keep a copy. */
  readonly appSettings = this.settings.asReadonly();

  readonly deviceDescription = this.platform.is('ipad') ? 'iPad' : this.platform.is('ios') ? 'iPhone' : 'device';
  readonly devicePlatformDescription = this.platform.is('ipad')
    ? 'iPadOS'
    : this.platform.is('ios')
      ? 'iOS'
      : 'Android';
  readonly versionString = signal('0.0.1');

  readonly diaryIdFromNotification = signal<number | null>(null);
  readonly opportunityIdFromNotification = signal<number | null>(null);
  readonly outstandingApprovalAction = signal<OutstandingApprovalAction | null>(null);

  constructor() {
    this.logNavigations();
  }

  /** Brings the database up to date and loads the settings. */
  async init(): Promise<void> {
    console.log('APP SVC: Initialising...');
    const started = performance.now();
    console.log('APP SVC: Hiding Splashscreen...');
    this.splashScreen.hide().catch(() => console.log('splashscreen already hidden'));
    await this.database.performSchemaUpgrades();
    const [[settings]] = await Promise.all([this.database.read(appSettingsTable), this.readVersion()]);
    this.settings.set(settings ?? new AppSettings());
    console.log(`APP SVC: Initialisation complete! Took ${(performance.now() - started) / 1000} seconds.`);
  }

  /** The version is only displayed, so the app also starts without it. */
  private async readVersion(): Promise<void> {
    try {
      this.versionString.set(await this.appVersion.read());
    } catch (error) {
      console.error('APP SVC: Could not read the version number', error);
    }
  }

  /** Changes the settings in memory; `saveAppSettings` keeps them. */
  editAppSettings(change: (draft: AppSettings) => void): void {
    this.settings.update(settings => produce(settings, draft => change(draft)));
  }

  /** On failure, shows an error and rejects. */
  async saveAppSettings(): Promise<void> {
    try {
      await this.database.executeTogether(appSettingsTable.replace([this.settings()]));
    } catch (error) {
      this.toasts.error(...settingsNotSaved);
      throw asReported(error);
    }
  }

  queueApprovalNotificationAction(actionType: ApprovalActionType, additionalData: Record<string, unknown>): void {
    this.outstandingApprovalAction.set({ actionType, additionalData });
  }

  private logNavigations(): void {
    let current = '';
    inject(Router).events.subscribe(event => {
      if (event instanceof NavigationStart) console.log(`APP SVC | Attempting to navigate to ${event.url}`);
      if (!(event instanceof NavigationEnd)) return;
      console.log(`APP SVC | Navigation occurred. FROM ${current} | TO ${event.urlAfterRedirects}`);
      current = event.urlAfterRedirects;
    });
  }
}
