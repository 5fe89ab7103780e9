import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';
import { joinWhileBusy } from '../../infrastructure/utils/concurrency';
import { AccountCompletion } from '../account/account-completion';
import { MarloAccessService } from '../account/marlo-access.service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloNotificationService } from '../notifications/marlo-notification.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloAppService } from './marlo-app.service';

type StartUpState = 'starting' | 'ready' | 'failed';

/**
 * Loads what all pages need: the database, the settings, the user and the company. Runs when the app is opened, on
 * whichever page, and again whenever the user returns to the home page.
 */
@Service()
export class StartUp {
  private readonly access = inject(MarloAccessService);
  private readonly account = inject(AccountCompletion);
  private readonly app = inject(MarloAppService);
  private readonly identities = inject(MarloIdentityService);
  private readonly notifications = inject(MarloNotificationService);
  private readonly toasts = inject(MarloToastsService);

  private readonly states = new BehaviorSubject<StartUpState>('starting');
  readonly state = toSignal(this.states, { requireSync: true });

  /** Shows an error if it fails, and never rejects. A second call joins the run under way. */
  readonly run = joinWhileBusy(async () => {
    this.states.next('starting');
    try {
      await this.load();
    } catch (error) {
      this.toasts.reportError(error);
      this.states.next('failed');
      return;
    }
    this.states.next('ready');
    void this.account.run();
    void this.notifications.start();
  });

  /** If start-up fails, this waits until another attempt succeeds. */
  async whenReady(): Promise<void> {
    await firstValueFrom(this.states.pipe(filter(state => state === 'ready')));
  }

  /** Nothing here waits for the network. */
  private async load(): Promise<void> {
    await this.app.init();
    await this.identities.init();
    await this.access.testDevice();
  }
}
