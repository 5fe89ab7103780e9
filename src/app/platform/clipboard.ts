import { Service } from '@angular/core';
import { Clipboard as Plugin } from '@capacitor/clipboard';

@Service()
export class Clipboard {
  /** Rejects when the device refuses. */
  copy(text: string): Promise<void> {
    return Plugin.write({ string: text });
  }
}
