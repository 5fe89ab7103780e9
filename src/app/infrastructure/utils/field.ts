import { computed, type Signal, untracked, type WritableSignal } from '@angular/core';

/** One field of a record that is never changed in place, as a form binds it: `[(value)]="reference"`. */
export function field<T, K extends keyof T>(
  record: Signal<T>,
  edit: (change: (draft: T) => void) => void,
  key: K,
): WritableSignal<T[K]> {
  const value = computed(() => record()[key]) as unknown as WritableSignal<T[K]>;
  value.set = next =>
    edit(draft => {
      draft[key] = next;
    });
  value.update = change => value.set(change(untracked(value)));
  return value;
}
