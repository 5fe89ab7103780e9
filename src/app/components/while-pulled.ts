import type { RefresherCustomEvent } from '@ionic/angular';

/** For `ionRefresh`: the list stays pulled down until it is new. When that fails, the user has been told why. */
export async function whilePulled({ target }: RefresherCustomEvent, refresh: () => Promise<void>): Promise<void> {
  try {
    await refresh();
  } catch (error) {
    console.error('The list could not be refreshed:', error);
  } finally {
    await target.complete();
  }
}
