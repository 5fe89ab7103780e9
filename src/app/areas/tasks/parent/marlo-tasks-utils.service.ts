import { inject, Service } from '@angular/core';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { UserContexts } from '../../../services/account/user-context';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { MarloTasksService, type TaskList, taskListOf } from '../../../services/task-lists/marlo-tasks.service';
import { MarloOpportunitiesDataService } from '../../opportunities/opportunity/marlo-opportunities-data.service';

/** Finds the document that a task list belongs to by the list's back-office id. */
@Service()
export class MarloTasksUtilsService {
  private readonly contexts = inject(UserContexts);
  private readonly contracts = inject(MarloContractsPickListService);
  private readonly loader = inject(MarloLoaderService);
  private readonly opportunities = inject(MarloOpportunitiesDataService);
  private readonly tasks = inject(MarloTasksService);
  private readonly toasts = inject(MarloToastsService);

  /** Searches the device first, then the back office. Shows an error if nothing is found. */
  async openTaskListById(taskListId: number, taskToOpenId?: number): Promise<void> {
    const { isSamePage } = this.contexts.capture();
    try {
      const found =
        (await this.findParentDocument(taskListId, true)) ??
        (await this.loader.during('Looking for Task List...', () => this.findParentDocument(taskListId, false)));
      if (!isSamePage()) return;
      if (found) await this.tasks.goToTasksPage({ ...found, taskToOpenId });
      else this.toasts.error('Task List Not Found', "Couldn't find a Task List with the given ID");
    } catch (error) {
      this.toasts.reportError(error);
    }
  }

  private async findParentDocument(taskListId: number, skipServerCall: boolean): Promise<TaskList | undefined> {
    if (!taskListId) return undefined;
    const opportunity = await this.opportunities.getOneByTaskListId(taskListId, skipServerCall);
    if (opportunity)
      return {
        documentType: TaskDocumentType.opportunity,
        documentName: opportunity.oppNumber,
        parentDocument: opportunity,
      };
    const contract = await this.contracts.getOneByTaskListId(taskListId, skipServerCall);
    return contract ? taskListOf(contract) : undefined;
  }
}
