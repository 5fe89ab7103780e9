import type { Span } from './time-axis';

/** A row of a timeline, with the span of its bar: from Infinity or to -Infinity where there is no such date. */
export interface GanttRow<T> extends Span {
  readonly item: T;
  readonly id: string;
  readonly label: string;
  readonly kind: 'section' | 'recurring' | 'item';
  /** The outermost rows are on level 1. */
  readonly level: number;
  readonly isParent: boolean;
  /** The share that is complete, from 0 to 1. */
  readonly done: number;
}

/** What is to be seen of rows in the order of their tree, while those with these ids are open. */
export function openRows<T>(rows: readonly GanttRow<T>[], open: ReadonlySet<string>): GanttRow<T>[] {
  let closed = Infinity;
  return rows.filter(({ id, level, isParent }) => {
    if (level > closed) return false;
    closed = isParent && !open.has(id) ? level : Infinity;
    return true;
  });
}
