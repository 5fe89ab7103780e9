import { signal } from '@angular/core';
import type { PickListItem } from '../../infrastructure/classes/pick-list-item';
import type { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';

/** What a pick-list field offers: the stored options, and the downloaded ones once the user has pulled the open list down. */
export class FieldOptions {
  private readonly current = signal<readonly PickListItem[] | undefined>(undefined);
  readonly options = this.current.asReadonly();

  constructor(private readonly refreshPickList: (skipServerCall: boolean) => Promise<PickListRefreshPackage>) {}

  async load(): Promise<void> {
    this.current.set((await this.refreshPickList(true)).options);
  }

  /** For the field's `refreshOptions`. */
  async refresh(field: { updateOptions: (refreshed: PickListRefreshPackage) => Promise<void> }): Promise<void> {
    try {
      const refreshed = await this.refreshPickList(false);
      this.current.set(refreshed.options);
      await field.updateOptions(refreshed);
    } catch {
      // The user has been told, which has closed the list. The field keeps its options.
    }
  }
}
