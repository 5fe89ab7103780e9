import { Service } from '@angular/core';
import { AppLauncher } from '@capacitor/app-launcher';
import { Capacitor } from '@capacitor/core';
import { EmailComposer } from 'capacitor-email-composer';

export interface MailMessage {
  to: string;
  subject: string;
  body: string;
  isHtml: boolean;
}

/** Hands messages to the mail app, where the user reviews and sends them. A browser does so through a mail link. */
@Service()
export class Mail {
  /** Whether the body may be HTML. Android's mail apps and mail links take only text. */
  readonly takesHtml: boolean = Capacitor.getPlatform() === 'ios';

  async canSend(): Promise<boolean> {
    return (await this.hasAccount()) || (await AppLauncher.canOpenUrl({ url: 'mailto:' })).value;
  }

  /** Always true on Android, which doesn't reveal its accounts. */
  async hasAccount(): Promise<boolean> {
    return !Capacitor.isNativePlatform() || (await EmailComposer.hasAccount()).hasAccount;
  }

  /** Resolves when the user is back. */
  async compose({ to, subject, body, isHtml }: MailMessage): Promise<void> {
    if (Capacitor.isNativePlatform()) return EmailComposer.open({ to: [to], subject, body, isHtml });
    const fields = `subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`;
    await AppLauncher.openUrl({ url: `mailto:${to}?${fields}` });
  }
}
