import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Network as Plugin } from '@capacitor/network';

@Service()
export class Network {
  /** Whether there is a usable connection. A phone that can't name its connection has none; browsers seldom name theirs. */
  async isConnected(): Promise<boolean> {
    const { connected, connectionType } = await Plugin.getStatus();
    return connected && !(Capacitor.isNativePlatform() && connectionType === 'unknown');
  }
}
