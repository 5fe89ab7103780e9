import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core';

/**
 * Makes the text in the status bar light for good, because the title bar behind it is dark in both themes. An iPhone
 * takes this from Info.plist.
 */
export async function lightenStatusBar(): Promise<void> {
  if (Capacitor.getPlatform() !== 'android') return;
  await SystemBars.setStyle({ bar: SystemBarType.StatusBar, style: SystemBarsStyle.Dark });
}
