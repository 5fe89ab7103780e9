import { Service, signal } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Network as Plugin } from '@capacitor/network';

@Service()
export class Network {
  private readonly online = signal(navigator.onLine);
  /** Whether there is any connection. For display only: use `isConnected` before a request. */
  readonly isOnline = this.online.asReadonly();

  constructor() {
    for (const change of ['online', 'offline']) addEventListener(change, () => this.online.set(navigator.onLine));
  }

  /** Whether there is a usable connection. One of unknown type doesn't count. */
  async isConnected(): Promise<boolean> {
    // In a browser, the plug-in first loads more code, which needs a connection.
    if (!Capacitor.isNativePlatform()) return navigator.onLine;
    const { connected, connectionType } = await Plugin.getStatus();
    return connected && connectionType !== 'unknown';
  }
}
