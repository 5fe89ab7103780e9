import { inject, Service } from '@angular/core';
import { LoadingController } from '@ionic/angular/loading-controller';
import { type Html, html } from '../../infrastructure/utils/html';

/** Tells the user what is being done now. */
export type Say = (message: Html | string) => void;

/**
 * Says what the user waits for. A message text is shown as it is; give `html` for markup. It is no guard against a second
 * tap: every toast closes it.
 */
@Service()
export class MarloLoaderService {
  private readonly loaders = inject(LoadingController);

  /**
   * Covers the screen until the work has ended, however it ends, and so many milliseconds longer: a last message takes its
   * time to be read.
   */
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
