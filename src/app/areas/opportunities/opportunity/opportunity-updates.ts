import { inject, Service } from '@angular/core';
import { Subject } from 'rxjs';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { Company } from '../../../services/account/company';
import type { Opportunity } from '../../../services/reference/opportunity';
import { EditedRecord } from '../../../services/relay/edited-record';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { savedVersionIn, type VerifiableChange } from '../../../services/relay/record-change';
import { Refusal } from '../../../services/relay/relay-failure';
import { MarloOpportunitiesDataService } from './marlo-opportunities-data.service';
import { isSaved, updateRequest } from './opportunity-request';

/** All lists that show opportunities. The diary shows their names. */
const listsOfOpportunities = [Endpoint.getOpportunities, Endpoint.getDiaryEntries];

/** Saves and deletes opportunities in the back office. */
@Service()
export class OpportunityUpdates {
  private readonly downloads = inject(MarloDownloadService);
  private readonly relay = inject(MarloRelayService);
  private readonly store = inject(MarloOpportunitiesDataService);

  /** Emits when the list in the back office may have changed and must be downloaded again. */
  readonly refreshNeeded = new Subject<void>();

  /** Returns the opportunity as stored in the back office. Rejects with an error that the caller must show. */
  async perform(
    action: DiaryEntryAction,
    draft: Opportunity,
    company: Company,
    record = new EditedRecord<Opportunity>('rowVersion'),
  ): Promise<Opportunity> {
    const opportunity = await this.store.withNumbers(draft, company);
    const change = () => record.change(opportunity, sent => this.createChange(action, sent, company));
    const changed = await this.downloads.invalidateAfter(listsOfOpportunities, change).catch((error: unknown) => {
      if (error instanceof Refusal) this.refreshNeeded.next(); // somebody else may have changed it
      throw error;
    });
    return changed ?? opportunity;
  }

  private createChange(action: DiaryEntryAction, sent: Opportunity, company: Company): VerifiableChange<Opportunity> {
    const request = updateRequest(company, action, sent);
    return {
      request,
      send: async () => {
        const reply = await this.relay.perform(Endpoint.updateOpportunity, request);
        if (action === DiaryEntryAction.delete) return sent;
        const saved = withChanges(sent, savedVersionIn(reply, 'entryId', 'entryRowVersion'));
        // The reply lacks the number of new notes. With item number 0, `withNumbers` fetches it next time.
        return sent.notes && !sent.noteNumber ? withChanges(saved, { itemNumber: 0 }) : saved;
      },
      lookUp: async () => {
        const found = await this.store.findInBackOffice(sent, company);
        return found && withChanges(found, { uuid: sent.uuid, companyUuid: sent.companyUuid });
      },
      isAppliedTo: action === DiaryEntryAction.delete ? undefined : found => isSaved(sent, found),
    };
  }
}
