import { inject, Service } from '@angular/core';
import { UserContexts } from '../../../services/account/user-context';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloOpportunitiesDataService } from '../../opportunities/opportunity/marlo-opportunities-data.service';
import { MarloOpportunitiesService } from '../../opportunities/opportunity/marlo-opportunities.service';
import { MarloTasksUtilsService } from '../../tasks/parent/marlo-tasks-utils.service';
import type { DiaryEntry } from './diary-entry';
import { DiaryEntryType } from './entry-type';

/** The field of an opportunity that an entry of each type stands for. */
const fieldOfType: Record<string, string> = {
  [DiaryEntryType.opportunityClose]: 'closeDate',
  [DiaryEntryType.opportunityReturn]: 'returnDate',
  [DiaryEntryType.opportunityDecision]: 'decisionDate',
};

/** Opens the opportunity or task list that an entry stands for. */
@Service()
export class LinkedRecords {
  private readonly contexts = inject(UserContexts);
  private readonly loader = inject(MarloLoaderService);
  private readonly opportunities = inject(MarloOpportunitiesService);
  private readonly opportunityStore = inject(MarloOpportunitiesDataService);
  private readonly tasks = inject(MarloTasksUtilsService);
  private readonly toasts = inject(MarloToastsService);

  launchTaskList({ taskListId, entrySourceId }: DiaryEntry): Promise<void> {
    return this.tasks.openTaskListById(taskListId, entrySourceId);
  }

  /** Runs while the user reads an entry, since its opportunity may have changed. */
  async refreshOpportunities(): Promise<void> {
    await this.opportunityStore.getListFromServer().catch(this.toasts.reportError);
  }

  /** Returns whether the diary is outdated because the opportunity may have been changed or deleted. */
  async launchOpportunityEditor({ entrySourceId, entryType }: DiaryEntry): Promise<boolean> {
    const { isSamePage } = this.contexts.capture();
    const find = () => this.opportunityStore.getOneById(entrySourceId);
    const opportunity =
      (await find()) ??
      (await this.loader.during('Refreshing Opportunities...', async () => {
        await this.refreshOpportunities();
        return find();
      }));
    if (!isSamePage()) return false;
    if (!opportunity) {
      const details = "Couldn't find the Opportunity Record for that Diary Entry";
      this.toasts.error('Opportunity Not Found', details);
      return false;
    }
    const field = fieldOfType[entryType.toUpperCase()];
    let mayHaveChanged = false;
    const changes = this.opportunities.refreshNeeded.subscribe(() => (mayHaveChanged = true));
    await this.opportunities
      .openEditor(opportunity, { presentTab: 'dates', flashFields: field ? [field] : [] })
      .finally(() => changes.unsubscribe());
    return mayHaveChanged;
  }
}
