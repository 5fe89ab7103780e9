import { inject, Service } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { ToastMode } from '../../infrastructure/enums/toast-mode';
import type { Html } from '../../infrastructure/utils/html';
import { asTold, messageOf, ToldError, UntoldError } from '../../infrastructure/utils/told-error';
import { MarloToastComponent, type ToastDismissal } from './marlo-toast.component';

/** Short feedback on a card in the middle of the screen. A details text is shown as it is; give `html` for markup. */
@Service()
export class MarloToastsService {
  private readonly loaders = inject(LoadingController);
  private readonly alerts = inject(AlertController);
  private readonly popovers = inject(PopoverController);
  private lastShown = Promise.resolve();

  /** Closes by itself after `timeout` ms; 0 keeps it open. */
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

  /** For whoever ends an error's way: says what nobody has said yet. */
  readonly unlessTold = (error: unknown): undefined => {
    if (error instanceof ToldError) return;
    if (error instanceof UntoldError) {
      this.error(error.title, error.details);
    } else {
      console.error('ERROR', error);
      this.error('Something Went Wrong', messageOf(error));
    }
  };

  /** For whoever passes an error on once the user knows of it. */
  tell(error: unknown): ToldError {
    this.unlessTold(error);
    return asTold(error);
  }

  /** Lies over an open question, which stays. */
  hint(title: string, details?: Html | string): void {
    this.inTurn(() => this.show(title, ToastMode.info, details, 0, 'over-question'));
  }

  /** Takes away the card that is shown, for something that says more. */
  async close(): Promise<void> {
    await this.lastShown;
    await (await this.popovers.getTop())?.dismiss();
  }

  /** Closes the topmost loader, alert and popover. */
  async closeOverlays(): Promise<void> {
    const topmost = [await this.loaders.getTop(), await this.alerts.getTop(), await this.popovers.getTop()];
    for (const overlay of topmost) void overlay?.dismiss();
  }

  private present(message: string, mode: ToastMode, details?: Html | string, timeout = 0): void {
    this.inTurn(async () => {
      await this.closeOverlays();
      await this.show(message, mode, details, timeout);
    });
  }

  /** A card that is still on its way would not be found, and stay under the next one. */
  private inTurn(show: () => Promise<void>): void {
    this.lastShown = this.lastShown.then(show, show);
  }

  private async show(message: string, mode: ToastMode, details?: Html | string, timeout = 0, cssClass = '') {
    const popover = await this.popovers.create({
      component: MarloToastComponent,
      componentProps: { message, mode, details },
      cssClass: `mlo-alert ${cssClass}`,
      backdropDismiss: false,
    });
    const closing = timeout > 0 ? setTimeout(() => void popover.dismiss(), timeout) : undefined;
    void popover.onWillDismiss<ToastDismissal>().then(({ data }) => {
      clearTimeout(closing);
      if (data?.copied) this.success('Copied!', 'Error details copied to clipboard');
    });
    await popover.present();
  }
}
