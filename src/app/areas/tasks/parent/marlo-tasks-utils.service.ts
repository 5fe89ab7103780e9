import { inject, Service } from '@angular/core';
import { ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { MarloTasksService, type TaskList } from '../../../services/task-lists/marlo-tasks.service';
import { MarloOpportunitiesDataService } from '../../opportunities/opportunity/marlo-opportunities-data.service';

/** Finds the document that a task list belongs to by the list's back-office id. */
@Service()
export class MarloTasksUtilsService {
  private readonly contracts = inject(MarloContractsPickListService);
  private readonly loader = inject(MarloLoaderService);
  private readonly opportunities = inject(MarloOpportunitiesDataService);
  private readonly tasks = inject(MarloTasksService);
  private readonly toasts = inject(MarloToastsService);

  /** If the list can't be found, shows an error instead. */
  async openTaskListById(taskListId: number, taskToOpenId?: number): Promise<void> {
    const found = await this.getParentDocDefinition(taskListId);
    if (found) await this.tasks.goToTasksPage({ ...found, taskToOpenId });
  }

  /** Searches the device first, then the back office. If nothing is found, shows an error and returns undefined. */
  async getParentDocDefinition(taskListId: number): Promise<TaskList | undefined> {
    try {
      const found =
        (await this.findParentDocument(taskListId, true)) ??
        (await this.loader.during('Looking for Task List...', () => this.findParentDocument(taskListId, false)));
      if (!found) this.toasts.error('Task List Not Found', "Couldn't find a Task List with the given ID");
      return found;
    } catch (error) {
      return this.toasts.reportError(error);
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
    const isQuotation = contract?.projectStatus === ContractProjectStatus.quote;
    return contract
      ? {
          documentType: isQuotation ? TaskDocumentType.quote : TaskDocumentType.contract,
          documentName: contract.contractNumber,
          parentDocument: contract,
        }
      : undefined;
  }
}
