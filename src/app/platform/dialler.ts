import { Service } from '@angular/core';
import { AppLauncher } from '@capacitor/app-launcher';

@Service()
export class Dialler {
  /** Hands the number to the phone's dialler. Rejects on a device without one. */
  async call(telephoneNumber: string): Promise<void> {
    const { completed } = await AppLauncher.openUrl({ url: `tel:${telephoneNumber}` });
    if (!completed) throw new Error('This device makes no phone calls');
  }
}
