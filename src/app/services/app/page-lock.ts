import { inject, Service, signal } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';

/** Keeps the user on a page while work there must not be interrupted, such as sending documents. */
@Service()
export class PageLock {
  private readonly locked = signal(false);
  readonly isLocked = this.locked.asReadonly();

  async during<T>(work: () => Promise<T>): Promise<T> {
    this.locked.set(true);
    try {
      return await work();
    } finally {
      this.locked.set(false);
    }
  }
}

/** Needed on the routes of pages that use the lock. */
export const pageIsNotLocked: CanDeactivateFn<unknown> = () => !inject(PageLock).isLocked();
