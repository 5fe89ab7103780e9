import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Keyboard as Plugin } from '@capacitor/keyboard';

/** The keyboard on the screen. A browser does not tell about its own. */
@Service()
export class Keyboard {
  private isShown = false;

  constructor() {
    if (!Capacitor.isPluginAvailable('Keyboard')) return;
    this.isShown = !!document.activeElement?.matches('input, textarea');
    void Plugin.addListener('keyboardWillShow', () => (this.isShown = true));
    void Plugin.addListener('keyboardDidHide', () => (this.isShown = false));
  }

  /** Also while it is on its way up or down. */
  isUp(): boolean {
    return this.isShown;
  }

  /** Takes the focus from the field that needs it; else it would come back as soon as a dialog closes. */
  hide(): void {
    (document.activeElement as HTMLElement | null)?.blur();
  }
}
