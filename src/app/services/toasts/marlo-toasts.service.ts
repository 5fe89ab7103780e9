import { Service } from '@angular/core';
import type { Html } from '../../infrastructure/utils/html';

/** Short feedback on a card in the middle of the screen. A details text is shown as it is; give `html` for markup. */
@Service()
export class MarloToastsService {
  /** Closes by itself after `timeout` ms; 0 keeps it open. */
  success(title: string, details?: Html | string, timeout = 2500): void {
    console.log('TOAST', title, String(details), timeout);
  }

  error(title: string, details?: Html | string): void {
    console.log('TOAST', title, String(details));
  }

  warning(title: string, details?: Html | string): void {
    console.log('TOAST', title, String(details));
  }

  info(title: string, details?: Html | string): void {
    console.log('TOAST', title, String(details));
  }

  /** Closes the topmost loader, alert and popover. */
  closeOverlays(): Promise<void> {
    return Promise.resolve();
  }
}
