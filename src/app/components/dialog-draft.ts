import { computed, inject, linkedSignal, type Signal, type WritableSignal } from '@angular/core';
import { differ } from '../infrastructure/utils/changes';
import type { Html } from '../infrastructure/utils/html';
import { joinWhileBusy, skipWhileBusy } from '../infrastructure/utils/concurrency';
import { MarloAlertService } from '../services/overlays/marlo-alert.service';
import { confirmBeforeModalCloses, injectCloseModal } from './close-modal';

type DialogDraft<T> = WritableSignal<T> & {
  readonly hasChanges: Signal<boolean>;
  /** Closes the dialog without a result, unless the user wants to keep the changes. */
  cancel(): Promise<void>;
  /** Closes the dialog with this result. */
  done(result?: unknown): void;
  /** Runs a task that asks the user something before it closes the dialog, which can't be left meanwhile. */
  readonly once: ReturnType<typeof skipWhileBusy>;
};

/** The draft of a record that a dialog edits. However the dialog is closed, it asks before changes are lost. */
export function dialogDraft<T extends object>(
  given: () => T,
  question: () => { header: string; message: Html | string },
): DialogDraft<T> {
  const alerts = inject(MarloAlertService);
  const close = injectCloseModal();
  const draft = linkedSignal(given);
  const hasChanges = computed(() => differ(draft(), given()));
  const once = skipWhileBusy();
  const mayDiscard = async () => {
    const { header, message } = question();
    return !hasChanges() || alerts.ask(header, message, 'Discard', 'danger');
  };
  const mayClose = joinWhileBusy(async () => (await once(mayDiscard)) ?? false);
  confirmBeforeModalCloses(mayClose);
  return Object.assign(draft, {
    hasChanges,
    cancel: async () => {
      if (await mayClose()) close();
    },
    done: close,
    once,
  });
}
