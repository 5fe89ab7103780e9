import { Service, signal } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { ScreenOrientation as Plugin } from '@capacitor/screen-orientation';

/** The orientation of the screen, and whether it may rotate. */
@Service()
export class ScreenOrientation {
  private readonly landscape = signal(false);
  readonly isLandscape = this.landscape.asReadonly();

  constructor() {
    const shape = matchMedia('(orientation: landscape)');
    // On phones, ask the device: the keyboard can make the viewport wider than high. In browsers, the shape of the
    // window counts. iPhones support this since iOS 16.4.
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

  /** Tablets may refuse, and browsers are not asked. The screen then rotates freely. */
  private async ask(request: () => Promise<void>): Promise<void> {
    if (!Capacitor.isNativePlatform()) return;
    try {
      await request();
    } catch (error) {
      console.warn('The device decides itself how its screen turns', error);
    }
  }
}
