import { inject, Service } from '@angular/core';
import type { AlertButton, AlertInput } from '@ionic/angular';
import { AlertController } from '@ionic/angular/alert-controller';
import { type Html, html } from '../../infrastructure/utils/html';

/** Colours the button where something will be lost, or stand in another place than it should. */
type ButtonColour = 'danger' | 'warning';

export interface Choice<T> {
  readonly value: T;
  readonly label: string;
  readonly isTicked: boolean;
  readonly isDisabled: boolean;
}

interface Question<T> {
  readonly header: string;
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

  /** Whether the user agrees by the button of this text. */
  async ask(header: string, message: Html | string, agree: string, color?: ButtonColour): Promise<boolean> {
    const { role } = await this.show(header, message, buttons(agree, color));
    return role === 'confirm';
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
    const { role, data } = await this.show<number[]>(header, message, buttons(agree, color, mayClose), inputs);
    return role === 'confirm' ? data!.values.map(place => choices[place]!.value) : undefined;
  }

  /** What the user has typed, which may be nothing; undefined when the user cancels. */
  async askForText(
    header: string,
    message: Html | string,
    agree: string,
    placeholder: string,
  ): Promise<string | undefined> {
    const input = { name: 'text', type: 'text' as const, placeholder };
    const { role, data } = await this.show<{ text: string }>(header, message, buttons(agree), [input]);
    return role === 'confirm' ? data!.values.text : undefined;
  }

  /** Ends when the user has read it. */
  async tell(header: string, message: Html | string, close = 'Close'): Promise<void> {
    await this.show(header, message, [{ text: close, role: 'cancel' }]);
  }

  private async show<V>(header: string, message: Html | string, buttons: AlertButton[], inputs: AlertInput[] = []) {
    const alert = await this.alerts.create({
      header,
      message: String(html`${message}`),
      backdropDismiss: false,
      inputs,
      buttons,
    });
    await alert.present();
    return alert.onWillDismiss<{ values: V }>();
  }
}

function buttons(agree: string, cssClass?: ButtonColour, handler?: AlertButton['handler']): AlertButton[] {
  return [
    { text: 'Cancel', role: 'cancel' },
    { text: agree, role: 'confirm', cssClass, handler },
  ];
}
