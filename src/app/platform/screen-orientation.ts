import { Service } from '@angular/core';
import { ScreenOrientation as Plugin } from '@capacitor/screen-orientation';

@Service()
export class ScreenOrientation {
  /** Rejects where the device or browser refuses. */
  lockToPortrait(): Promise<void> {
    return Plugin.lock({ orientation: 'portrait-primary' });
  }
}
