import { Service } from '@angular/core';

export interface DeviceInformation {
  manufacturer: string;
  model: string;
  platform: string;
  osVersion: string;
  /** Part of the pass-phrase that protects the stored token. "unknown" except on Android 8. */
  serial: string;
}

@Service()
export class Device {
  information(): DeviceInformation {
    const phone = (window as { device?: typeof device }).device;
    if (!phone)
      return { manufacturer: navigator.vendor, model: 'Browser', platform: 'Web', osVersion: '', serial: 'unknown' };
    const { manufacturer, model, platform, version, serial } = phone;
    return { manufacturer, model, platform, osVersion: version, serial };
  }
}
