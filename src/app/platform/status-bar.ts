import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { StatusBar as Plugin, Style } from '@capacitor/status-bar';

/** The phone's status bar. Does nothing in a browser. */
@Service()
export class StatusBar {
  async showLightContent(): Promise<void> {
    if (Capacitor.isPluginAvailable('StatusBar')) await Plugin.setStyle({ style: Style.Dark });
  }

  async setBackground(colour: string): Promise<void> {
    if (Capacitor.isPluginAvailable('StatusBar')) await Plugin.setBackgroundColor({ color: colour });
  }
}
