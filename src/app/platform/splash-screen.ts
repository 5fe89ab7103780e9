import { Service } from '@angular/core';
import { SplashScreen as Plugin } from '@capacitor/splash-screen';

@Service()
export class SplashScreen {
  hide(): Promise<void> {
    return Plugin.hide();
  }
}
