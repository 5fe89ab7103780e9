import { inject, Service } from '@angular/core';
import type { ToastOptions } from '@ionic/angular';
import { ToastController } from '@ionic/angular/toast-controller';
import { asHtml, type Html } from '../../infrastructure/utils/html';

/** Ionic's own toast at the edge of the screen. Use it for less important messages: it doesn't close other overlays. */
@Service()
export class MarloPlainToastService {
  private readonly toasts = inject(ToastController);

  /** Red by default, for a minor failure. */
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
