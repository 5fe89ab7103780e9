import { computed, type Signal, untracked, type WritableSignal } from '@angular/core';
import { localDay } from './dates';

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

/** Like `field`, for dates: setting the same calendar day again changes nothing. */
export function dateField<K extends string, T extends Record<K, string | null>>(
  record: Signal<T>,
  edit: (change: (draft: T) => void) => void,
  key: K,
): WritableSignal<T[K]> {
  const day = field(record, edit, key);
  const set = day.set.bind(day);
  day.set = next => {
    if (localDay(next) !== localDay(untracked(day))) set(next);
  };
  return day;
}

/** Like `dateField`, but stores only the day: sent from another time zone, a time could mean the day before. */
export function dayField<K extends string, T extends Record<K, string | null>>(
  record: Signal<T>,
  edit: (change: (draft: T) => void) => void,
  key: K,
): WritableSignal<T[K]> {
  const day = dateField(record, edit, key);
  const set = day.set.bind(day);
  day.set = next => set((next && localDay(next)) as T[K]);
  return day;
}
