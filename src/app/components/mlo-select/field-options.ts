import { signal } from '@angular/core';
import type { PickListItem } from '../../services/reference/pick-list-item';
import type { PickListRefreshPackage } from '../../services/reference/pick-list-refresh-package';

/** The field whose open list the user has pulled down. */
export interface PulledField {
  updateOptions(refreshed: PickListRefreshPackage): Promise<void>;
}

/** What a pick-list field offers: the options on the device, or newer ones once the user has pulled the open list down. */
export class FieldOptions {
  private readonly current = signal<readonly PickListItem[] | undefined>(undefined);
  readonly options = this.current.asReadonly();

  constructor(private readonly refreshPickList: (skipServerCall: boolean) => Promise<PickListRefreshPackage>) {}

  async load(): Promise<void> {
    const stored = await this.refreshPickList(true);
    this.current.set(stored.options);
    const isNewDevice = !stored.options.length && !stored.refreshDate;
    if (isNewDevice) await this.download();
  }

  /** For the field's `refreshOptions`. */
  async refresh(field: PulledField): Promise<void> {
    const refreshed = await this.download();
    if (refreshed) await field.updateOptions(refreshed);
  }

  /** When it fails, the user has been told, which has closed an open list, and the options stay as they were. */
  private async download(): Promise<PickListRefreshPackage | undefined> {
    const refreshed = await this.refreshPickList(false).catch(() => undefined);
    if (refreshed) this.current.set(refreshed.options);
    return refreshed;
  }
}
