import { produce } from 'immer';

/** Applies a change to a copy of the record and returns only the fields that differ. */
export function changesTo<T extends object>(record: T, change: (draft: T) => void): Partial<T> {
  const changed = produce(record, draft => change(draft as T));
  const names = (Object.keys(changed) as (keyof T)[]).filter(name => changed[name] !== record[name]);
  return Object.fromEntries(names.map(name => [name, changed[name]])) as Partial<T>;
}

/** Whether two versions of a record hold different data. */
export function differ(record: object, other: object): boolean {
  return record !== other && JSON.stringify(record) !== JSON.stringify(other);
}

export function withChanges<T extends object>(record: T, changes: Partial<T>): T {
  return produce(record, draft => void Object.assign(draft, changes));
}
