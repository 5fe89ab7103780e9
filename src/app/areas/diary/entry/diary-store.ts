import { inject, Service } from '@angular/core';
import type { Given } from '../../../infrastructure/database/table';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { CompanyRecords } from '../../../services/account/company-records';
import { type DownloadedList, recordsMatchedBy } from '../../../services/relay/downloaded-list';
import { ListStore } from '../../../services/relay/list-store';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { type DiaryEntry, diaryEntryTable } from './diary-entry';
import { type EventTypeColor, eventTypeColorTable } from './entry-type';

interface ColorEntry {
  readonly entryType?: string | null;
  readonly entryColour?: string | null;
}

const colorList: DownloadedList<ColorEntry> = {
  name: 'Diary Entry Types',
  endpoint: Endpoint.getDiaryColors,
  member: 'diaryEntriesColours',
  rows: (entries, download) => {
    const colors = entries.map(({ entryType, entryColour }) => ({ type: entryType, color: entryColour }));
    return recordsMatchedBy('entryType', eventTypeColorTable)(colors, download);
  },
};

const entryList: DownloadedList<Given<DiaryEntry>> = {
  name: 'Diary Entries',
  endpoint: Endpoint.getDiaryEntries,
  member: 'diaryEntries',
  rows: recordsMatchedBy('id', diaryEntryTable),
};

/** The current company's diary, as of the last download. */
@Service()
export class DiaryStore extends CompanyRecords<DiaryEntry> {
  private readonly downloads = inject(MarloDownloadService);
  private readonly company = inject(MarloCompanyService).currentCompany;
  private readonly lists = inject(ListStore);
  protected readonly table = diaryEntryTable;

  /** Rejects on failure; the caller tells the user. */
  downloadColors(): Promise<void> {
    return this.downloads.download(colorList, { isQuiet: true });
  }

  /** Like `downloadColors`, for the entries. */
  download(): Promise<void> {
    return this.downloads.download(entryList, { isQuiet: true });
  }

  /** Fetches the entries of any company without storing them. */
  async lookUp(company: Company): Promise<DiaryEntry[]> {
    const entries = await this.downloads.request<Given<DiaryEntry>>(entryList, { company, isQuiet: true });
    return entries.map(entry => diaryEntryTable.read(diaryEntryTable.write(entry)));
  }

  /** Stores entries that have been looked up, in place of those of the last download. */
  async replaceAll(company: Company, entries: readonly DiaryEntry[]): Promise<void> {
    const askedAt = new Date().toISOString();
    await this.lists.store(company, {}, keysOf => entryList.rows(entries, { company, askedAt, keysOf }));
  }

  getColors(): Promise<EventTypeColor[]> {
    const values = [this.company()?.uuid ?? null];
    return this.database.read(eventTypeColorTable, { condition: 'companyUuid = ?', values });
  }
}
