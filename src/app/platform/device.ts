import { Service } from '@angular/core';

export interface DeviceInformation {
  manufacturer: string;
  model: string;
  platform: string;
  osVersion: string;
  /** Part of the pass-phrase that protects the stored token. "unknown" except on Android 8. */
  serial: string;
}

declare global {
  interface Window {
    /** From `cordova-plugin-device`. Capacitor's own plug-in doesn't provide the serial number. */
    device?: Omit<DeviceInformation, 'osVersion'> & { version: string };
  }
}

@Service()
export class Device {
  information(): DeviceInformation {
    const phone = window.device;
    if (!phone)
      return { manufacturer: navigator.vendor, model: 'Browser', platform: 'Web', osVersion: '', serial: 'unknown' };
    const { manufacturer, model, platform, version, serial } = phone;
    return { manufacturer, model, platform, osVersion: version, serial };
  }
}
