import { Capacitor } from '@capacitor/core';

/** Preloads Ionic's icons so that they also show offline. Only browsers need this: they fetch each on first use. */
export async function loadIcons(): Promise<void> {
  if (Capacitor.isNativePlatform()) return;
  const [{ addIcons }, icons] = await Promise.all([import('ionicons'), import('ionicons/icons')]);
  addIcons(icons as object as Record<string, string>); // the type has a default export that doesn't exist
}
