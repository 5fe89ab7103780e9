import { produce } from 'immer';

/** Applies a change to a copy of the record and returns only the fields that differ. */
export function changesTo<T extends object>(record: T, change: (draft: T) => void): Partial<T> {
  const changed = produce(record, draft => change(draft as T));
  const names = (Object.keys(changed) as (keyof T)[]).filter(name => changed[name] !== record[name]);
  return Object.fromEntries(names.map(name => [name, changed[name]])) as Partial<T>;
}

/** Whether two versions of a record hold different data. Fast, as they usually share most of it. */
export function differ(value: unknown, other: unknown): boolean {
  if (value === other) return false;
  if (!value || !other || typeof value !== 'object' || typeof other !== 'object') return true;
  const [fields, others] = [value, other] as Record<string, unknown>[];
  return Object.keys({ ...fields, ...others }).some(name => differ(fields![name], others![name]));
}

/** Returns the same object if no value differs, so callers can compare with `===`. */
export function withChanges<T extends object>(record: T, changes: Partial<T>): T {
  return produce(record, draft => void Object.assign(draft, changes));
}
