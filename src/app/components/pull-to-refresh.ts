import type { RefresherCustomEvent } from '@ionic/angular';

/** Handles `ionRefresh`: refreshes the list, then releases it, even after an error. */
export async function pullToRefresh({ target }: RefresherCustomEvent, refresh: () => Promise<unknown>): Promise<void> {
  try {
    await refresh();
  } finally {
    await target.complete();
  }
}
