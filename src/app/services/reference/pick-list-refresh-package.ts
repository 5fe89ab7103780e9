import type { PickListItem } from './pick-list-item';

/** The result of refreshing a pick list. */
export class PickListRefreshPackage<T = unknown> {
  readonly refreshDate: string | null;

  constructor(
    readonly options: PickListItem[] = [],
    refreshDate?: string | null,
    /** The records that the options were built from. */
    readonly rawCollection: T[] = [],
  ) {
    this.refreshDate = refreshDate || null;
  }
}
