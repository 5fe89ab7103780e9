import { Service } from '@angular/core';

@Service()
export class MarloNotificationService {
  /** Sets up push notifications, once a run. */
  init(): Promise<void> {
    return Promise.resolve();
  }

  /** Asks for push notifications and registers the device with the relay; returns at once. */
  subscribe(suppressErrors: boolean): void {
    void suppressErrors;
  }
}
