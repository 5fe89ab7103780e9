import { Service, signal } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { ScreenOrientation as Plugin } from '@capacitor/screen-orientation';

/** How the screen is held, and whether it may turn. */
@Service()
export class ScreenOrientation {
  private readonly landscape = signal(false);
  readonly isLandscape = this.landscape.asReadonly();

  constructor() {
    const shape = matchMedia('(orientation: landscape)');
    // On a phone the keyboard can leave a shape that is wider than high. A computer's screen lies flat whatever its window
    // does. iPhones tell how they are held from iOS 16.4 on.
    const device = Capacitor.isNativePlatform() ? (screen as Partial<Screen>).orientation : undefined;
    const read = () => this.landscape.set(device ? device.type.startsWith('landscape') : shape.matches);
    (device ?? shape).addEventListener('change', read);
    read();
  }

  lockToPortrait(): Promise<void> {
    return this.ask(() => Plugin.lock({ orientation: 'portrait-primary' }));
  }

  unlock(): Promise<void> {
    return this.ask(() => Plugin.unlock());
  }

  /** A tablet may refuse, and a browser's window is its user's own: the screen then turns as it likes. */
  private async ask(request: () => Promise<void>): Promise<void> {
    if (!Capacitor.isNativePlatform()) return;
    try {
      await request();
    } catch (error) {
      console.warn('The device decides itself how its screen turns', error);
    }
  }
}
