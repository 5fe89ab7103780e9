import { Service } from '@angular/core';
import { AppLauncher } from '@capacitor/app-launcher';
import { Capacitor, registerPlugin } from '@capacitor/core';

export interface MailMessage {
  to: string;
  subject: string;
  /** HTML if `takesHtml` says so, otherwise plain text. */
  body: string;
}

/** Apple's mail sheet: `MailComposer.swift` in the iOS project. */
interface MailComposer {
  hasAccount(): Promise<{ value: boolean }>;
  compose(message: MailMessage): Promise<void>;
}

const composer = registerPlugin<MailComposer>('MailComposer');

/** Hands messages to the mail app, where the user reviews and sends them. */
@Service()
export class Mail {
  /** Android and browsers only offer mail links, which take no HTML. */
  readonly takesHtml: boolean = Capacitor.getPlatform() === 'ios';

  async canSend(): Promise<boolean> {
    return (await this.hasAccount()) || (await AppLauncher.canOpenUrl({ url: 'mailto:' })).value;
  }

  /** Whether a mail account is set up. Only iPhones reveal that, so on other devices this is always true. */
  async hasAccount(): Promise<boolean> {
    return !this.takesHtml || (await composer.hasAccount()).value;
  }

  async compose(message: MailMessage): Promise<void> {
    if (this.takesHtml) return composer.compose(message);
    const { to, subject, body } = message;
    const fields = `subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`;
    const { completed } = await AppLauncher.openUrl({ url: `mailto:${to}?${fields}` });
    if (!completed) throw new Error('This device has no mail app');
  }
}
