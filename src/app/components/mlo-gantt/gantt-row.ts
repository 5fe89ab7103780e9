import type { Span } from './time-axis';

/** A row of a timeline with the span of its bar. A missing start is Infinity, a missing end -Infinity. */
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

/** The rows visible when only those in `open` are expanded. `rows` is in tree order. */
export function visibleRows<T>(rows: readonly GanttRow<T>[], open: ReadonlySet<string>): GanttRow<T>[] {
  let closed = Infinity;
  return rows.filter(({ id, level, isParent }) => {
    if (level > closed) return false;
    closed = isParent && !open.has(id) ? level : Infinity;
    return true;
  });
}
