import { inject, signal } from '@angular/core';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import type { PickListItem } from '../../services/reference/pick-list-item';
import type { PickListRefreshPackage } from '../../services/reference/pick-list-refresh-package';

/** The field whose open list the user has pulled down. */
export interface PulledField {
  updateOptions(refreshed: PickListRefreshPackage): Promise<void>;
}

/** The options of a pick-list field: the stored ones, or new ones after the user has pulled the list down. */
export class FieldOptions {
  private readonly toasts = inject(MarloToastsService);
  private readonly current = signal<readonly PickListItem[] | undefined>(undefined);
  readonly options = this.current.asReadonly();
  /** The latest call of `load`. Options can depend on other fields, so results of earlier calls are ignored. */
  private loading?: symbol;

  constructor(private readonly refreshPickList: (skipServerCall: boolean) => Promise<PickListRefreshPackage>) {}

  /**
   * Loads the stored options, or downloads them the first time: an empty list would hide the chosen value meanwhile.
   */
  async load(): Promise<void> {
    const loading = (this.loading = Symbol());
    const { options, refreshDate } = await this.refreshPickList(true);
    if (loading !== this.loading) return;
    this.current.set(options.length || refreshDate ? options : undefined);
    if (!refreshDate) await this.download();
    if (loading === this.loading) this.current.update(current => current ?? options);
  }

  /** For the field's `refreshOptions`. */
  async refresh(field: PulledField): Promise<void> {
    const refreshed = await this.download();
    if (refreshed) await field.updateOptions(refreshed);
  }

  /** On failure, shows an error, which closes an open list, and keeps the old options. */
  private async download(): Promise<PickListRefreshPackage | undefined> {
    const { loading } = this;
    const refreshed = await this.refreshPickList(false).catch(this.toasts.reportError);
    if (!refreshed || loading !== this.loading) return undefined;
    this.current.set(refreshed.options);
    return refreshed;
  }
}
