import type { Provider } from '@angular/core';
import { MarloToastsService } from '../app/services/overlays/marlo-toasts.service';

/** The app's toasts, with the test's own functions in the place of some. */
export function provideToasts(functions: Partial<MarloToastsService>): Provider {
  return { provide: MarloToastsService, useFactory: () => Object.assign(new MarloToastsService(), functions) };
}
