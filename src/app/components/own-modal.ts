import { ElementRef, inject } from '@angular/core';
import { MarloModalService } from '../services/modal/marlo-modal.service';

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
