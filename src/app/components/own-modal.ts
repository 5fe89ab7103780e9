import { afterNextRender, ElementRef, inject } from '@angular/core';
import { MarloModalService } from '../services/overlays/marlo-modal.service';

/** For a dialog: closes the modal it is shown in, once, and never one beneath. */
export function closesOwnModal(): (data?: unknown) => void {
  const modals = inject(MarloModalService);
  const dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let isClosed = false;
  return data => {
    if (isClosed) return;
    isClosed = true;
    void modals.dismiss(data, undefined, dialog.closest('ion-modal')?.id);
  };
}

/** For a dialog whose user could lose something: asks before its modal closes by a gesture, the back key or from outside. */
export function asksBeforeOwnModalCloses(mayClose: () => Promise<boolean>): void {
  const dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  afterNextRender(() => (dialog.closest('ion-modal')!.canDismiss = mayClose));
}
