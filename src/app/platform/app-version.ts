import { Service } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { version } from '../../../package.json';

@Service()
export class AppVersion {
  /** The installed version, such as "1.4.2". */
  async read(): Promise<string> {
    return Capacitor.isNativePlatform() ? (await App.getInfo()).version : version;
  }
}
