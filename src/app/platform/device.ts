import { Service } from '@angular/core';

export interface DeviceInformation {
  manufacturer: string;
  model: string;
  platform: string;
  osVersion: string;
  /** "unknown" on phones that don't reveal it. */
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
