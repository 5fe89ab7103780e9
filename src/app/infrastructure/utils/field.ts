import { computed, type Signal, untracked, type WritableSignal } from '@angular/core';
import { pickedDay } from './dates';

/** A writable signal for one field of an immutable record, to bind in a form: `[(value)]="reference"`. */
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

/** Like `field`, for days that users pick in a calendar. Stores them as `pickedDay` does. */
export function dayField<K extends string, T extends Record<K, string | null>>(
  record: Signal<T>,
  edit: (change: (draft: T) => void) => void,
  key: K,
): WritableSignal<T[K]> {
  const day = field(record, edit, key);
  const set = day.set.bind(day);
  day.set = picked => set((picked && pickedDay(untracked(day), picked)) as T[K]);
  return day;
}
