import { inject, signal } from '@angular/core';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MissingLists } from '../../services/reference/missing-lists';
import type { PickListItem } from '../../services/reference/pick-list-item';
import type { PickListRefreshPackage } from '../../services/reference/pick-list-refresh-package';

/** Options for an `mlo-select`. */
export interface SelectOptions {
  /** Undefined until they have been loaded. */
  readonly options: () => readonly PickListItem[] | undefined;
  /**
   * Called when the user pulls down the open list. Returns false after showing an error, which also closes the list.
   */
  refresh?(): Promise<boolean>;
}

/** The options of a pick-list field: the stored ones, or new ones after the user has pulled the list down. */
export class FieldOptions implements SelectOptions {
  private readonly missingLists = inject(MissingLists);
  private readonly toasts = inject(MarloToastsService);
  private readonly current = signal<readonly PickListItem[] | undefined>(undefined);
  readonly options = this.current.asReadonly();
  /** The latest call of `load`. Options can depend on other fields, so results of earlier calls are ignored. */
  private loading?: symbol;

  constructor(
    private readonly refreshPickList: (skipServerCall: boolean) => Promise<PickListRefreshPackage>,
    /** Called when the user has refreshed the list. */
    private readonly refreshed?: () => Promise<void>,
  ) {}

  /**
   * Loads the stored options, or downloads them the first time: an empty list would hide the chosen value meanwhile.
   */
  async load(): Promise<void> {
    const loading = (this.loading = Symbol());
    const { options, refreshDate } = await this.refreshPickList(true);
    if (loading !== this.loading) return;
    this.current.set(options.length || refreshDate ? options : undefined);
    if (!refreshDate && (await this.missingLists.canBeDownloaded())) await this.download();
    if (loading === this.loading) this.current.update(current => current ?? options);
  }

  async refresh(): Promise<boolean> {
    const isRefreshed = await this.download();
    if (isRefreshed) await this.refreshed?.();
    return isRefreshed;
  }

  /** On failure, shows an error and keeps the old options. */
  private async download(): Promise<boolean> {
    const { loading } = this;
    const refreshed = await this.refreshPickList(false).catch(this.toasts.reportError);
    if (!refreshed || loading !== this.loading) return false;
    this.current.set(refreshed.options);
    return true;
  }
}
