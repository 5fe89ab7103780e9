import { inject, Service } from '@angular/core';
import type { AlertButton, AlertOptions } from '@ionic/angular';
import { AlertController } from '@ionic/angular/alert-controller';
import { type Html, html } from '../../infrastructure/utils/html';
import { Clipboard } from '../../platform/clipboard';
import { MarloToastsService } from './marlo-toasts.service';

/** What the question is, and what it is about where that needs a line of its own. */
type Heading = string | readonly [header: string, subHeader: string];

/** Of the button that agrees: mostly where something will be lost, or stand in another place than it should. */
export type ButtonColour = 'primary' | 'secondary' | 'tertiary' | 'success' | 'warning' | 'danger';

export interface Choice<T> {
  readonly value: T;
  readonly label: string;
  readonly isTicked: boolean;
  readonly isDisabled: boolean;
}

/** One button of a question. */
export interface Answer<T> {
  readonly value: T;
  readonly text: string;
  readonly color?: ButtonColour | 'medium';
}

interface Question<T> {
  readonly header: Heading;
  readonly message: Html | string;
  readonly choices: readonly Choice<T>[];
  readonly agree: string;
  readonly color?: ButtonColour;
  /** Says why the question stays when the user agrees to nothing. */
  readonly onNone: () => void;
}

/** Questions and notes that only their buttons close. A message text is shown as it is; give `html` for markup. */
@Service()
export class MarloAlertService {
  private readonly alerts = inject(AlertController);
  private readonly clipboard = inject(Clipboard);
  private readonly toasts = inject(MarloToastsService);

  /** Whether the user agrees by the button of this text. */
  async ask(
    header: Heading,
    message: Html | string,
    agree: string,
    color?: ButtonColour,
    decline = 'Cancel',
  ): Promise<boolean> {
    const { role } = await this.show(header, message, buttons(agree, color, decline));
    return role === 'confirm';
  }

  /** Which of the answers the user taps; none after a tap beside them. */
  async askWhich<T extends string>(
    header: Heading,
    message: Html | string,
    answers: readonly T[],
  ): Promise<T | undefined> {
    const buttons = answers.map(text => ({ text, role: text }));
    const { role } = await this.show(header, message, buttons, { backdropDismiss: true });
    return answers.find(answer => answer === role);
  }

  /** What the tapped button stands for; nothing when something more urgent has closed the question. */
  async offer<T>(heading: Heading, message: Html | string, answers: readonly Answer<T>[]): Promise<T | undefined> {
    const buttons = answers.map(({ text, color }, i) => ({ text, role: String(i), cssClass: classOf(color) }));
    const { role } = await this.show(heading, message, buttons);
    return answers[Number(role ?? NaN)]?.value;
  }

  /** What the user has ticked; nothing when the user cancels. */
  async choose<T>({ header, message, choices, agree, color, onNone }: Question<T>): Promise<T[] | undefined> {
    const mayClose = (places: number[]) => {
      if (!places.length) onNone();
      return places.length > 0;
    };
    const inputs = choices.map(({ label, isTicked, isDisabled }, value) => ({
      type: 'checkbox' as const,
      label,
      value,
      checked: isTicked,
      disabled: isDisabled,
    }));
    const { role, data } = await this.show<number[]>(header, message, buttons(agree, color, 'Cancel', mayClose), {
      inputs,
    });
    return role === 'confirm' ? data!.values.map(place => choices[place]!.value) : undefined;
  }

  /** What the user has typed, which may be nothing; undefined when the user cancels. */
  async askForText(
    header: Heading,
    message: Html | string,
    agree: string,
    field: { placeholder: string; type?: 'text' | 'email'; value?: string },
    color?: ButtonColour,
  ): Promise<string | undefined> {
    const inputs = [{ name: 'text', ...field }];
    const { role, data } = await this.show<{ text: string }>(header, message, buttons(agree, color), { inputs });
    return role === 'confirm' ? data!.values.text : undefined;
  }

  /** Ends when the user has read it. */
  async tell(header: Heading, message: Html | string, close = 'Close'): Promise<void> {
    await this.show(header, message, [{ text: close, role: 'cancel' }]);
  }

  /** Lets the user copy what it is about: the text as it came, called by what it is. */
  async tellToCopy(header: Heading, message: Html | string, text: string, name: string): Promise<void> {
    const { role } = await this.show(header, message, [
      { text: 'Copy', role: 'copy' },
      { text: 'Close', role: 'cancel' },
    ]);
    if (role === 'copy') await this.copy(text, name);
  }

  /** Takes a text to the clipboard, and says whether it is there. */
  async copy(text: string, name: string): Promise<void> {
    try {
      await this.clipboard.copy(text);
    } catch {
      this.toasts.error('Copy Failed', "Couldn't access clipboard");
      return;
    }
    this.toasts.success('Copied!', `${name} copied to clipboard`);
  }

  private async show<V>(heading: Heading, message: Html | string, buttons: AlertButton[], more: AlertOptions = {}) {
    const [header, subHeader] = [heading].flat();
    const alert = await this.alerts.create({
      header,
      subHeader,
      message: String(html`${message}`),
      backdropDismiss: false,
      buttons,
      ...more,
    });
    await alert.present();
    return alert.onWillDismiss<{ values: V }>();
  }
}

function buttons(
  agree: string,
  color?: ButtonColour,
  decline = 'Cancel',
  handler?: AlertButton['handler'],
): AlertButton[] {
  return [
    { text: decline, role: 'cancel' },
    { text: agree, role: 'confirm', cssClass: classOf(color), handler },
  ];
}

function classOf(color?: string): string | undefined {
  return color && `ion-color ion-color-${color}`;
}
