import { Service } from '@angular/core';
import { BiometricAuth } from '@aparajita/capacitor-biometric-auth';
import { Capacitor } from '@capacitor/core';

@Service()
export class ScreenLock {
  /** Whether the device has a screen lock, such as a code or fingerprint. Always true in a browser. */
  async isSet(): Promise<boolean> {
    return !Capacitor.isNativePlatform() || (await BiometricAuth.checkBiometry()).deviceIsSecure;
  }
}
