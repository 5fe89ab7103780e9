import { Capacitor } from '@capacitor/core';

/**
 * Has the toolkit's icons at hand before the connection goes. A phone always reads them from the app's own files; a browser
 * fetches each when it is first shown.
 */
export async function loadIcons(): Promise<void> {
  if (Capacitor.isNativePlatform()) return;
  const [{ addIcons }, icons] = await Promise.all([import('ionicons'), import('ionicons/icons')]);
  addIcons(icons as object as Record<string, string>); // the type speaks of a default that is not there
}
