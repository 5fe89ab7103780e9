import { inject, signal, type Signal } from '@angular/core';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import type { PickListItem } from '../../services/reference/pick-list-item';
import type { PickListRefreshPackage } from '../../services/reference/pick-list-refresh-package';

/** The options of a field whose open list can be pulled down to download them again. */
export interface RefreshableOptions {
  /** Undefined until they have been loaded. */
  readonly options: Signal<readonly PickListItem[] | undefined>;
  /** Returns whether it succeeded. If not, it shows an error, which also closes the open list. */
  refresh(): Promise<boolean>;
}

/** The field whose open list the user has pulled down. */
export interface PulledField {
  updateOptions(refreshed: PickListRefreshPackage): Promise<void>;
}

/** The options of a pick-list field: the stored ones, or new ones after the user has pulled the list down. */
export class FieldOptions implements RefreshableOptions {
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

  async refresh(field?: PulledField): Promise<boolean> {
    const refreshed = await this.download();
    if (refreshed) await field?.updateOptions(refreshed);
    return !!refreshed;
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
