import { inject, Service } from '@angular/core';
import { LoadingController } from '@ionic/angular/loading-controller';
import { type Html, html } from '../../infrastructure/utils/html';

/** Changes the loader's message. */
export type Say = (message: Html | string) => void;

/**
 * Shows a loader with a message. Plain strings are escaped; use `html` for markup. It doesn't prevent a second tap,
 * because every toast closes it.
 */
@Service()
export class MarloLoaderService {
  private readonly loaders = inject(LoadingController);

  /** Shows the loader until the work has succeeded or failed, plus `longer` milliseconds for reading a last message. */
  async during<T>(message: Html | string, work: (say: Say) => Promise<T>, longer = 0): Promise<T> {
    const loader = await this.loaders.create({ message: String(html`${message}`) });
    void loader.present();
    try {
      return await work(next => (loader.message = String(html`${next}`)));
    } finally {
      if (longer) await new Promise(resolve => setTimeout(resolve, longer));
      await loader.dismiss();
    }
  }
}
