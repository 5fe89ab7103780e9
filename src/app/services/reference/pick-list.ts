import { inject } from '@angular/core';
import { MarloCompanyService, type RefreshStamp } from '../account/marlo-company.service';
import type { DownloadedList } from '../relay/downloaded-list';
import { type DownloadOptions, MarloDownloadService } from '../relay/marlo-download.service';
import type { PickListItem } from './pick-list-item';
import { PickListRefreshPackage } from './pick-list-refresh-package';

/** A downloaded list to choose from. `Wishes` are additional arguments of `buildPickListItems`. */
export abstract class PickList<T, Wishes extends unknown[] = []> {
  private readonly downloads = inject(MarloDownloadService);
  protected readonly companies = inject(MarloCompanyService);

  protected abstract readonly list: DownloadedList<never>;
  protected abstract readonly storage: { readonly stamp: RefreshStamp; getAll(): Promise<T[]> };

  abstract buildPickListItems(records: readonly T[], ...wishes: Wishes): PickListItem[] | Promise<PickListItem[]>;

  /** Reads the options from storage, or downloads them first. If that fails, shows an error and rejects. */
  async refreshPickList(skipServerCall: boolean, ...wishes: Wishes): Promise<PickListRefreshPackage<T>> {
    const records = await (skipServerCall ? this.storage.getAll() : this.getFromServer());
    const options = await this.buildPickListItems(records, ...wishes);
    return new PickListRefreshPackage(options, this.getLastRefreshed(), records);
  }

  /** Downloads and stores the list, and returns its records. */
  async getFromServer(options?: DownloadOptions): Promise<T[]> {
    await this.downloads.download({ ...this.list, stamp: this.storage.stamp }, options);
    return this.storage.getAll();
  }

  getLastRefreshed(): string | null {
    return this.companies.currentCompany()?.[this.storage.stamp] ?? null;
  }
}
