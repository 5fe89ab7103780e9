import type { Provider } from '@angular/core';
import { MarloToastsService } from '../app/services/overlays/marlo-toasts.service';

/** The app's toasts, with some functions replaced by the test. */
export function provideToasts(functions: Partial<MarloToastsService>): Provider {
  return { provide: MarloToastsService, useFactory: () => Object.assign(new MarloToastsService(), functions) };
}
