import { type ErrorHandler, inject, Injector, Service } from '@angular/core';
import { MarloToastsService } from './services/overlays/marlo-toasts.service';

/** Says what has gone wrong where nobody has caught it. */
@Service()
export class AppErrorHandler implements ErrorHandler {
  private readonly injector = inject(Injector);

  handleError(error: unknown): void {
    // A browser's remark that something has changed its size twice in one frame; nothing is lost.
    if (String(error).includes('ResizeObserver loop')) return;
    this.injector.get(MarloToastsService).unlessTold(error); // not before: toasts need the app, and that needs this
  }
}
