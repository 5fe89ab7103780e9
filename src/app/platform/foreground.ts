import { Service } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

@Service()
export class Foreground {
  /** Calls the listener each time the user comes back from another app. */
  onReturn(listener: () => void): void {
    void App.addListener('resume', listener);
  }

  /** Sends the app to the background, which only Android allows. */
  async leave(): Promise<void> {
    if (Capacitor.getPlatform() === 'android') await App.minimizeApp();
  }
}
