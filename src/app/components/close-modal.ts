import { afterNextRender, DestroyRef, ElementRef, inject } from '@angular/core';
import { joinWhileBusy } from '../infrastructure/utils/concurrency';
import { MarloAlertService } from '../services/overlays/marlo-alert.service';
import { MarloModalService } from '../services/overlays/marlo-modal.service';

/**
 * Returns a function that closes the modal around this dialog. Does nothing if the user has closed it already, for
 * example with the back key: it would close another dialog instead.
 */
export function injectCloseModal(): (data?: unknown) => void {
  const modals = inject(MarloModalService);
  const dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const destroyRef = inject(DestroyRef);
  let isClosed = false;
  return data => {
    if (isClosed || destroyRef.destroyed) return;
    isClosed = true;
    void modals.dismiss(data, undefined, dialog.closest('ion-modal')?.id);
  };
}

/** Asks the user before the modal around this dialog closes by a gesture, the back key or another component. */
export function confirmBeforeModalCloses(mayClose: () => Promise<boolean>): void {
  const dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  afterNextRender(() => (dialog.closest('ion-modal')!.canDismiss = mayClose));
}

/** Like `confirmBeforeModalCloses`, for dialogs that edit a single field. Only asks if there are changes. */
export function confirmBeforeValueIsLost(hasChanges: () => boolean): void {
  const alerts = inject(MarloAlertService);
  confirmBeforeModalCloses(joinWhileBusy(async () => !hasChanges() || alerts.askToLeaveField()));
}
