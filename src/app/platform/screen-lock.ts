import { Service } from '@angular/core';
import { BiometricAuth } from '@aparajita/capacitor-biometric-auth';
import { Capacitor } from '@capacitor/core';

@Service()
export class ScreenLock {
  /** Whether the device asks for a code, finger or face before it opens. Who sits at a browser has already passed its lock. */
  async isSet(): Promise<boolean> {
    return !Capacitor.isNativePlatform() || (await BiometricAuth.checkBiometry()).deviceIsSecure;
  }
}
