import { inject, Service } from '@angular/core';
import type { ToastOptions } from '@ionic/angular';
import { ToastController } from '@ionic/angular/toast-controller';
import { asHtml, type Html } from '../../infrastructure/utils/html';

/** The toolkit's own toast, at the edge of the screen: for what happens by the way, since it closes nothing. */
@Service()
export class MarloPlainToastService {
  private readonly toasts = inject(ToastController);

  /** Red, for a failure that the user can live with, unless the options say otherwise. */
  async show(message: Html | string, options: Omit<ToastOptions, 'message'> = {}): Promise<void> {
    const toast = await this.toasts.create({
      message: String(asHtml(message)),
      color: 'danger',
      duration: 4000,
      buttons: [{ text: 'Close', role: 'cancel' }],
      ...options,
    });
    await toast.present();
  }
}
