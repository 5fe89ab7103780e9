import { Service, signal } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Network as Plugin } from '@capacitor/network';

@Service()
export class Network {
  private readonly online = signal(navigator.onLine);
  /** Whether there is any connection, for what is shown. */
  readonly isOnline = this.online.asReadonly();

  constructor() {
    for (const change of ['online', 'offline']) addEventListener(change, () => this.online.set(navigator.onLine));
  }

  /** Whether there is a usable connection. A phone that can't name its connection has none. */
  async isConnected(): Promise<boolean> {
    // In a browser the plug-in would first load a part of itself, which needs a connection.
    if (!Capacitor.isNativePlatform()) return navigator.onLine;
    const { connected, connectionType } = await Plugin.getStatus();
    return connected && connectionType !== 'unknown';
  }
}
