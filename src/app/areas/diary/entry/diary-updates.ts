import { inject, Service } from '@angular/core';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { EditedRecord } from '../../../services/relay/edited-record';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import type { VerifiableChange } from '../../../services/relay/record-change';
import { generateActionPayload } from './diary-action';
import type { DiaryEntry } from './diary-entry';
import { findEntry, isSaved } from './saved-entry';

/** Where a change is looked up after a failure. */
export interface ChangedDiary {
  /** The entries shown before the change. Whatever a look-up finds besides them is new. */
  readonly before: readonly DiaryEntry[];
  /** Fetches a company's entries from the back office. */
  readonly lookUp: (company: Company) => Promise<readonly DiaryEntry[]>;
}

/** Changes diary entries in the back office. */
@Service()
export class DiaryUpdates {
  private readonly companies = inject(MarloCompanyService);
  private readonly downloads = inject(MarloDownloadService);
  private readonly relay = inject(MarloRelayService);

  /** Returns the entry's id. Rejects with an error that the caller must show. */
  async perform(
    action: DiaryEntryAction,
    changed: DiaryEntry,
    diary: ChangedDiary,
    record = new EditedRecord<DiaryEntry>('updatedAt'),
  ): Promise<number> {
    const change = () => record.change(changed, sent => this.createChange(action, sent, diary));
    const entry = await this.downloads.invalidateAfter([Endpoint.getDiaryEntries], change);
    return (entry ?? changed).id!;
  }

  private createChange(
    action: DiaryEntryAction,
    sent: DiaryEntry,
    { before, lookUp }: ChangedDiary,
  ): VerifiableChange<DiaryEntry> {
    const company = this.companies.companies().find(({ uuid }) => uuid === sent.companyUuid)!;
    const request = { companyId: company.id, action: generateActionPayload(action, sent) };
    return {
      request,
      send: async () => {
        const reply = await this.relay.perform<Record<string, number>>(Endpoint.diaryPerformAction, request);
        return withChanges(sent, { id: Number(reply['entryId'] ?? NaN) });
      },
      lookUp: async () => {
        const found = findEntry(sent, await lookUp(company), before);
        return found && withChanges(found, { uuid: sent.uuid, companyUuid: sent.companyUuid });
      },
      isAppliedTo: action === DiaryEntryAction.delete ? undefined : found => isSaved(action, sent, found),
    };
  }
}
