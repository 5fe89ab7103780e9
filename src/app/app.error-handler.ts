import { type ErrorHandler, inject, Injector, Service } from '@angular/core';
import { MarloToastsService } from './services/overlays/marlo-toasts.service';

/** Shows errors that nothing else has caught. */
@Service()
export class AppErrorHandler implements ErrorHandler {
  private readonly injector = inject(Injector);

  handleError(error: unknown): void {
    // A harmless browser warning: an element has changed its size twice in one frame.
    if (String(error).includes('ResizeObserver loop')) return;
    this.injector.get(MarloToastsService).reportError(error); // injected late: toasts need the app, which needs this
  }
}
