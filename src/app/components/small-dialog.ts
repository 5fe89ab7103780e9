import { DestroyRef, inject } from '@angular/core';
import { MarloModalService } from '../services/overlays/marlo-modal.service';

type Show = MarloModalService['show'];

/** Returns a function that shows a small dialog and resolves with its result. The dialog closes with this component. */
export function injectSmallDialog() {
  const modals = inject(MarloModalService);
  const destroyRef = inject(DestroyRef);
  return <T>(component: Parameters<Show>[0], props: Parameters<Show>[1]) =>
    modals.show<T>(component, props, 'popover', destroyRef);
}
