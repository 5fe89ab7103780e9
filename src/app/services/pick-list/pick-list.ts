import { inject } from '@angular/core';
import type { PickListItem } from '../../infrastructure/classes/pick-list-item';
import { PickListRefreshPackage } from '../../infrastructure/classes/pick-list-refresh-package';
import { MarloCompanyService } from '../company/marlo-company.service';
import type { DownloadedList } from '../download/downloaded-list';
import { MarloDownloadService } from '../download/marlo-download.service';

/** A downloaded list to choose from. `Choice` is what a screen may want otherwise about its options. */
export abstract class PickList<T, Choice extends unknown[] = []> {
  private readonly downloads = inject(MarloDownloadService);
  private readonly companies = inject(MarloCompanyService);

  protected abstract readonly list: DownloadedList<never>;
  protected abstract readonly stored: { getAll(): Promise<T[]> };

  abstract buildPickListItems(records: readonly T[], ...choice: Choice): PickListItem[];

  /** From storage, or downloaded first. Rejects when the download fails; the user has been told. */
  async refreshPickList(skipServerCall: boolean, ...choice: Choice): Promise<PickListRefreshPackage<T>> {
    const records = await (skipServerCall ? this.stored.getAll() : this.getFromServer());
    return new PickListRefreshPackage(this.buildPickListItems(records, ...choice), this.getLastRefreshed(), records);
  }

  /** Downloads the list, and gives it as it is then stored. */
  async getFromServer(): Promise<T[]> {
    await this.downloads.download(this.list);
    return this.stored.getAll();
  }

  getLastRefreshed(): string | null {
    const { stamp } = this.list;
    return (stamp && this.companies.currentCompany()?.[stamp]) || null;
  }
}

/** Where an account is and how it can be written to. */
export function accountDetail({ postCode, emailAddress }: { postCode: string; emailAddress: string }): string {
  return [postCode, emailAddress].filter(Boolean).join(' | ');
}
