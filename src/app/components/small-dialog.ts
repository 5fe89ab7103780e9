import { DestroyRef, inject } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { MarloModalService } from '../services/overlays/marlo-modal.service';

/**
 * Returns a function that shows a small dialog and resolves with its result. The dialog closes with this component,
 * which can't receive the result any more: on a slow phone, the user may have tapped "Done" or "Back" before the dialog
 * appeared.
 */
export function injectSmallDialog() {
  const modals = inject(MarloModalService);
  const opener = inject(DestroyRef);
  return async <T>(
    component: ModalOptions['component'],
    componentProps: ModalOptions['componentProps'],
  ): Promise<T | undefined> => {
    const modal = await modals.create({ component, componentProps }, 'popover');
    if (opener.destroyed) {
      modal.remove();
      return undefined;
    }
    const forgetOpener = opener.onDestroy(() => void modals.dismiss(undefined, undefined, modal.id));
    await modal.present();
    const { data } = await modal.onWillDismiss<T>();
    forgetOpener();
    return data;
  };
}
