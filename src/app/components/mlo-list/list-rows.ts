import { inject, signal } from '@angular/core';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';

/** The rows of a page's `mlo-list`, and whether the last attempt to load them has failed. Create it with the page. */
export class ListRows<T> {
  private readonly toasts = inject(MarloToastsService);

  /** Undefined until they have been loaded. */
  readonly all = signal<readonly T[] | undefined>(undefined);
  readonly haveFailed = signal(false);

  /** If `read` fails, shows the error. */
  async load(read: () => Promise<readonly T[]>): Promise<void> {
    const rows = await read().catch(this.toasts.reportError);
    if (rows) this.all.set(rows);
    this.haveFailed.set(!rows);
  }
}
