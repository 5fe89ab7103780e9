import { inject, Service } from '@angular/core';
import type { AlertButton } from '@ionic/angular';
import { AlertController } from '@ionic/angular/alert-controller';
import { type Html, html } from '../../infrastructure/utils/html';

/** Questions and notes that only their buttons close. A message text is shown as it is; give `html` for markup. */
@Service()
export class MarloAlertService {
  private readonly alerts = inject(AlertController);

  /** Whether the user agrees by the button of this text; "danger" colours it where something will be lost. */
  async ask(header: string, message: Html | string, agree: string, color?: 'danger'): Promise<boolean> {
    const role = await this.show(header, message, [
      { text: 'Cancel', role: 'cancel' },
      { text: agree, role: 'confirm', cssClass: color },
    ]);
    return role === 'confirm';
  }

  /** Ends when the user has read it. */
  async tell(header: string, message: Html | string, close = 'Close'): Promise<void> {
    await this.show(header, message, [{ text: close, role: 'cancel' }]);
  }

  private async show(header: string, message: Html | string, buttons: AlertButton[]): Promise<string | undefined> {
    const alert = await this.alerts.create({
      header,
      message: String(html`${message}`),
      backdropDismiss: false,
      buttons,
    });
    await alert.present();
    return (await alert.onWillDismiss()).role;
  }
}
