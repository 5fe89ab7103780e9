import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core';

/**
 * Makes the text in the status bar light, because the title bar behind it is dark in both themes. On iPhones,
 * Info.plist does this.
 */
export async function lightenStatusBar(): Promise<void> {
  if (Capacitor.getPlatform() !== 'android') return;
  await SystemBars.setStyle({ bar: SystemBarType.StatusBar, style: SystemBarsStyle.Dark });
}
