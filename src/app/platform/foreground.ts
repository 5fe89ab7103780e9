import { Service } from '@angular/core';
import { App } from '@capacitor/app';

@Service()
export class Foreground {
  /** Calls the listener each time the user comes back from another app. */
  onReturn(listener: () => void): void {
    void App.addListener('resume', listener);
  }
}
