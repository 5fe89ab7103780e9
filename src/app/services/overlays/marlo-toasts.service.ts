import { inject, Service } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { ToastMode } from '../../infrastructure/enums/toast-mode';
import type { Html } from '../../infrastructure/utils/html';
import { asReported, messageOf, ReportedError, UserFacingError } from '../../infrastructure/utils/errors';
import { PageLock } from '../app/page-lock';
import { MarloToastComponent, type ToastDismissal } from './marlo-toast.component';

/**
 * Matches alerts and popovers in which the user enters something. A list that is being refreshed doesn't count: if its
 * download fails, it has to close.
 */
const holdsInput = ':has(input, textarea, [role="radio"], [role="checkbox"]):not(:has(.refresher-refreshing))';

/** The role of a message that has closed by itself, also in Ionic's own toasts. */
export const timeIsUp = 'timeout';

/** Matches alerts and popovers, except earlier toasts. */
const question = 'ion-alert, ion-popover:not(:has(app-toast))';

/** Short messages on a card in the middle of the screen. Plain strings are escaped; use `html` for markup. */
@Service()
export class MarloToastsService {
  private readonly loaders = inject(LoadingController);
  private readonly alerts = inject(AlertController);
  private readonly popovers = inject(PopoverController);
  private readonly pageLock = inject(PageLock);
  private lastShown = Promise.resolve();
  private card?: HTMLIonPopoverElement;

  /**
   * Closes by itself after `timeout` ms; 0 keeps it open. Leaves questions open: the user may have gone on to the next
   * document while the last one was being sent.
   */
  success(title: string, details?: Html | string, timeout = 2500): void {
    this.present(title, ToastMode.success, details, timeout);
  }

  error(title: string, details?: Html | string): void {
    this.present(title, ToastMode.error, details);
  }

  warning(title: string, details?: Html | string): void {
    this.present(title, ToastMode.warning, details);
  }

  info(title: string, details?: Html | string): void {
    this.present(title, ToastMode.info, details);
  }

  /** Shows an error, unless the user has already seen it. */
  readonly reportError = (error: unknown): undefined => {
    if (error instanceof ReportedError) return;
    if (error instanceof UserFacingError) {
      this.error(error.title, error.details);
    } else {
      console.error('ERROR', error);
      this.error('Something Went Wrong', messageOf(error));
    }
  };

  /** Shows an error, unless the user has already seen it, and returns it in a form to throw again. */
  reportAndWrap(error: unknown): ReportedError {
    this.reportError(error);
    return asReported(error);
  }

  /** Shows a message on top of an open alert, without closing it. */
  hint(title: string, details?: Html | string): void {
    this.enqueue(() => this.show(title, ToastMode.info, details));
  }

  /** Closes the current card, to make room for a more detailed message. */
  async close(): Promise<void> {
    await this.lastShown;
    await this.card?.dismiss();
  }

  /**
   * Closes the topmost loader, alert and popover, except those that match the selector. The loader of work that locks
   * the page stays.
   */
  async closeOverlays(except?: string): Promise<void> {
    const loader = this.pageLock.isLocked() ? undefined : await this.loaders.getTop();
    const topmost = [loader, await this.alerts.getTop(), await this.popovers.getTop()];
    for (const overlay of topmost) {
      if (!except || !overlay?.matches(except)) void overlay?.dismiss();
    }
  }

  private present(message: string, mode: ToastMode, details?: Html | string, timeout = 0): void {
    this.enqueue(async () => {
      await this.closeOverlays(mode === ToastMode.success ? question : holdsInput);
      await this.show(message, mode, details, timeout);
    });
  }

  /** Waits until the previous card is open. Otherwise it could not be closed, and would stay under the new one. */
  private enqueue(show: () => Promise<void>): void {
    this.lastShown = this.lastShown.then(show, show);
  }

  private async show(message: string, mode: ToastMode, details?: Html | string, timeout = 0) {
    const card = await this.popovers.create({
      component: MarloToastComponent,
      componentProps: { message, mode, details },
      cssClass: 'mlo-alert',
      backdropDismiss: false,
    });
    void card.onWillDismiss<ToastDismissal>().then(({ data }) => {
      if (data?.copied) this.success('Copied!', 'Error details copied to clipboard');
    });
    this.card = card;
    await card.present();
    // The time counts from now, as a slow phone takes long to show the card.
    if (timeout > 0) setTimeout(() => void card.dismiss(undefined, timeIsUp), timeout);
  }
}
