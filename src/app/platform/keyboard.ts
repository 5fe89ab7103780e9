import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Keyboard as Plugin } from '@capacitor/keyboard';

/** The on-screen keyboard. Browsers don't report theirs. */
@Service()
export class Keyboard {
  private isShown = false;

  constructor() {
    if (!Capacitor.isPluginAvailable('Keyboard')) return;
    this.isShown = !!document.activeElement?.matches('input, textarea');
    void Plugin.addListener('keyboardWillShow', () => (this.isShown = true));
    void Plugin.addListener('keyboardDidHide', () => (this.isShown = false));
  }

  /** Also true while it is opening or closing. */
  isUp(): boolean {
    return this.isShown;
  }

  /** Blurs the focused field; otherwise the keyboard would return as soon as a dialog closes. */
  hide(): void {
    (document.activeElement as HTMLElement | null)?.blur();
  }
}
