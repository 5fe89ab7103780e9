import { inject, Service } from '@angular/core';
import type { AlertButton, AlertOptions } from '@ionic/angular';
import { AlertController } from '@ionic/angular/alert-controller';
import { type Html, html } from '../../infrastructure/utils/html';
import { Clipboard } from '../../platform/clipboard';
import { MarloToastsService } from './marlo-toasts.service';

/** The title, or title and subtitle. */
type Heading = string | readonly [header: string, subHeader: string];

/** The colour of the confirming button. Use it mainly to warn of a risk. */
export type ButtonColour = 'primary' | 'secondary' | 'tertiary' | 'success' | 'warning' | 'danger';

interface Choice<T> {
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
  /** Called if the user confirms without ticking anything. The alert then stays open. */
  readonly onNone: () => void;
}

/** Questions and messages. Plain strings are escaped; use `html` for markup. */
@Service()
export class MarloAlertService {
  private readonly alerts = inject(AlertController);
  private readonly clipboard = inject(Clipboard);
  private readonly toasts = inject(MarloToastsService);

  /** Asks a question. Returns true if the user taps the button labelled `agree`. */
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

  /** Asks before something closes a field in which the user has entered a value. */
  askToLeaveField(): Promise<boolean> {
    return this.ask('Leave This Field?', 'What you have entered in it will be lost.', 'Leave', 'danger');
  }

  /** Returns the value of the tapped button, or undefined if something else has closed the alert. */
  async offer<T>(
    heading: Heading,
    message: Html | string,
    answers: readonly Answer<T>[],
    backdropDismiss = false,
  ): Promise<T | undefined> {
    const buttons = answers.map(({ text, color }, i) => ({ text, role: String(i), cssClass: classOf(color) }));
    const { role } = await this.show(heading, message, buttons, { backdropDismiss });
    return answers[Number(role ?? NaN)]?.value;
  }

  /** Returns the ticked values, or undefined if the user cancels. */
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

  /** Returns the typed text, which may be empty, or undefined if the user cancels. */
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

  /** Shows a message. Resolves when the user has closed it. */
  async tell(header: Heading, message: Html | string, close = 'Close'): Promise<void> {
    await this.show(header, message, [{ text: close, role: 'cancel' }]);
  }

  /** Shows a message with a button that copies `text`. The confirmation calls it `name`. */
  async tellWithCopyButton(header: Heading, message: Html | string, text: string, name: string): Promise<void> {
    const { role } = await this.show(header, message, [
      { text: 'Copy', role: 'copy' },
      { text: 'Close', role: 'cancel' },
    ]);
    if (role === 'copy') await this.copy(text, name);
  }

  /** Copies text to the clipboard and shows whether it worked. */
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
