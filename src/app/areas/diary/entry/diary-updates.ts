import { inject, Service } from '@angular/core';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { changeOfDraft, type ChangeState, type VerifiableChange } from '../../../services/relay/record-change';
import { generateActionPayload } from './diary-action';
import type { DiaryEntry } from './diary-entry';
import { DiaryStore } from './diary-store';
import { findEntry, isSaved } from './saved-entry';

/** Changes diary entries in the back office. */
@Service()
export class DiaryUpdates {
  private readonly companies = inject(MarloCompanyService);
  private readonly downloads = inject(MarloDownloadService);
  private readonly relay = inject(MarloRelayService);
  private readonly store = inject(DiaryStore);

  /** Returns the entry's id. Rejects with an error that the caller must show. `before`: the diary without the change. */
  async perform(
    action: DiaryEntryAction,
    changed: DiaryEntry,
    before: readonly DiaryEntry[],
    state: ChangeState<DiaryEntry> = {},
  ): Promise<number> {
    const createChange = changeOfDraft(changed, state, record => this.createChange(action, record, before));
    const entry = await this.downloads.changeRecord([Endpoint.getDiaryEntries], createChange, state);
    return (entry ?? changed).id!;
  }

  private createChange(
    action: DiaryEntryAction,
    sent: DiaryEntry,
    before: readonly DiaryEntry[],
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
        const found = findEntry(sent, await this.store.lookUp(company), before);
        return found && withChanges(found, { uuid: sent.uuid, companyUuid: sent.companyUuid });
      },
      isAppliedTo: action === DiaryEntryAction.delete ? undefined : found => isSaved(action, sent, found),
    };
  }
}
