import { inject, Service } from '@angular/core';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { Company } from '../../../services/account/company';
import { isQuotation } from '../../../services/reference/contract';
import { MarloContractRefreshService } from '../../../services/reference/marlo-contract-refresh.service';
import { EditedRecord } from '../../../services/relay/edited-record';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import {
  changeRecord,
  type ChangeState,
  savedVersionIn,
  type VerifiableChange,
} from '../../../services/relay/record-change';
import { LostReply } from '../../../services/relay/relay-failure';
import type { TaskList } from '../../../services/task-lists/marlo-tasks.service';
import { MarloOpportunitiesDataService } from '../../opportunities/opportunity/marlo-opportunities-data.service';
import { Task, type TaskEntry } from '../task/task';
import { isSaved, listSourceOf, taskSourceOf, toDTO } from '../task/task-request';
import type { TaskTree } from '../task/task-tree';
import { taskListRequest } from './task-store';

/** Includes the diary, which shows tasks too. */
const listsOfTasks = [Endpoint.getTasksForDocument, Endpoint.getDiaryEntries];
/** Contracts and opportunities contain the number of their task list. */
const listsOfDocuments = [Endpoint.getContracts, Endpoint.getOpportunities];

/** Where the task belongs that is saved or deleted. */
export interface TaskPlace {
  readonly company: Company;
  readonly taskList: TaskList;
  /** The list as stored on the device. */
  readonly tree: TaskTree;
}

/** Changes task lists in the back office. Rejects with errors that the caller must show. */
@Service()
export class TaskUpdates {
  private readonly contracts = inject(MarloContractRefreshService);
  private readonly downloads = inject(MarloDownloadService);
  private readonly opportunities = inject(MarloOpportunitiesDataService);
  private readonly relay = inject(MarloRelayService);

  /** Saves or deletes a task. Returns it as stored in the back office. */
  async perform(
    action: DiaryEntryAction,
    draft: Task,
    place: TaskPlace,
    record = new EditedRecord<Task>('rowVersion'),
  ): Promise<Task> {
    const task = await this.withNumbers(draft, place);
    const change = () => record.change(task, sent => this.createChange(action, sent, place));
    return (await this.downloads.invalidateAfter(listsOfTasks, change)) ?? task;
  }

  /** Returns the number of the new list, or of one that the document has got in the meantime. */
  async createTaskList({ company, taskList }: Omit<TaskPlace, 'tree'>, state?: ChangeState<number>): Promise<number> {
    const request = { companyId: company.id, ...listSourceOf(await this.withDocumentNumbers(taskList, company)) };
    const change: VerifiableChange<number> = {
      request,
      send: async () => {
        const reply = await this.relay.perform<Record<string, number>>(Endpoint.tasksCreateList, request);
        const taskListId = Number(reply['taskListItemNum']);
        if (taskListId) return taskListId;
        throw new LostReply("Something's Not Right", 'The server failed to create a new Task List for this document');
      },
      lookUp: () => this.findTaskList(taskList, company),
      isAppliedTo: () => true,
    };
    return (await this.downloads.invalidateAfter(listsOfDocuments, () => changeRecord(change, state)))!;
  }

  /**
   * Fetches the task's numbers if its item number is null. The back office assigns them when it saves a new task or its
   * first text, but its reply lacks them. Later changes must contain them.
   */
  private async withNumbers(task: Task, place: TaskPlace): Promise<Task> {
    if (task.serverId === null || task.itemNumber !== null) return task;
    const { itemNumber, sortOrder, textFileNo } = (await this.find(task, place)) ?? task;
    return withChanges(task, { itemNumber, sortOrder, textFileNo });
  }

  private async withDocumentNumbers(taskList: TaskList, company: Company): Promise<TaskList> {
    if (taskList.documentType !== TaskDocumentType.opportunity) return taskList;
    return { ...taskList, parentDocument: await this.opportunities.withNumbers(taskList.parentDocument, company) };
  }

  private createChange(actionType: DiaryEntryAction, sent: Task, place: TaskPlace): VerifiableChange<Task> {
    const { company, taskList, tree } = place;
    const task = toDTO(sent, taskList.parentDocument.taskItemNumber!, tree.levelOf(sent));
    const request = { companyId: company.id, actionType, task, ...taskSourceOf(taskList) };
    return {
      request,
      send: async () => {
        const reply = await this.relay.perform(Endpoint.tasksPerformAction, request);
        if (actionType === DiaryEntryAction.delete) return sent;
        const { id, rowVersion } = savedVersionIn(reply, 'taskId', 'taskRowVersion');
        const saved = withChanges(sent, { serverId: id, rowVersion });
        // The reply lacks the number of a new text. With item number null, `withNumbers` fetches it next time.
        return sent.multilineText && !sent.textFileNo ? withChanges(saved, { itemNumber: null }) : saved;
      },
      lookUp: () => this.find(sent, place),
      isAppliedTo: actionType === DiaryEntryAction.delete ? undefined : found => isSaved(sent, found),
    };
  }

  /** Fetches a task. If it is new and has no id yet, finds one with the same content that the old list lacks. */
  private async find(task: Task, { company, taskList, tree }: TaskPlace): Promise<Task | undefined> {
    const list = taskListRequest(taskList.parentDocument.taskItemNumber!);
    const entries = await this.downloads.request<TaskEntry>(list, { company, isQuiet: true });
    const tasks = entries.map(entry => Task.fromServerResponse(entry));
    const before = new Set(tree.tasks.map(({ serverId }) => serverId));
    const found = tasks.find(other =>
      task.serverId === null ? !before.has(other.serverId) && isSaved(task, other) : other.serverId === task.serverId,
    );
    const { uuid, companyUuid, relatedDocServerId, relatedDocType } = task;
    return found && withChanges(found, { uuid, companyUuid, relatedDocServerId, relatedDocType });
  }

  private async findTaskList({ documentType, parentDocument }: TaskList, company: Company) {
    if (documentType === TaskDocumentType.opportunity)
      return (await this.opportunities.findInBackOffice(parentDocument, company))?.taskItemNumber ?? undefined;
    const options = { company, isQuiet: true, quoteMode: isQuotation(parentDocument) };
    const found = await this.contracts.fetchOne(parentDocument, 'Contracts', options);
    return found?.projectId === parentDocument.projectId ? (found.taskItemNumber ?? undefined) : undefined;
  }
}
