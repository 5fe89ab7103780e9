import { inject, Service } from '@angular/core';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import type { Company } from '../../../services/account/company';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { type Contract, contractTable } from '../../../services/reference/contract';
import { type Opportunity, opportunityTable } from '../../../services/reference/opportunity';
import { ListStore } from '../../../services/relay/list-store';
import type { ChangeState } from '../../../services/relay/record-change';
import type { TaskList } from '../../../services/task-lists/marlo-tasks.service';
import { TaskUpdates } from './task-updates';

/** Creates task lists. A user who leaves the page and returns before the reply waits for the same request. */
@Service()
export class TaskListCreation {
  private readonly database = inject(MarloDatabaseService);
  private readonly lists = inject(ListStore);
  private readonly toasts = inject(MarloToastsService);
  private readonly updates = inject(TaskUpdates);

  /** Both maps have the `uuid` of the document as their key. */
  private readonly underWay = new Map<string, Promise<number>>();
  private readonly changeStates = new Map<string, ChangeState<number>>();

  /** Returns the number of the new list. If that fails, shows an error and rejects. */
  create(company: Company, taskList: TaskList): Promise<number> {
    const { uuid } = taskList.parentDocument;
    const run = this.underWay.get(uuid) ?? this.start(company, taskList);
    this.underWay.set(uuid, run);
    return run;
  }

  /** The number of the list that the document has by now; 0 if it has none. Waits for one that is being created. */
  async findNumber(taskList: TaskList): Promise<number> {
    const { uuid } = taskList.parentDocument;
    const created = await this.underWay.get(uuid);
    if (created) return created;
    const [stored] = await this.database.read<Contract | Opportunity>(tableOf(taskList), {
      condition: 'uuid = ?',
      values: [uuid],
    });
    return stored?.taskItemNumber ?? 0;
  }

  private async start(company: Company, taskList: TaskList): Promise<number> {
    const { uuid } = taskList.parentDocument;
    const state = this.changeStates.get(uuid) ?? {};
    this.changeStates.set(uuid, state);
    try {
      const taskItemNumber = await this.updates.createTaskList({ company, taskList }, state);
      const statements = tableOf(taskList).update('uuid', uuid, { taskItemNumber });
      // The list exists, even if its number can't be stored.
      await this.lists.enqueue(() => this.database.executeTogether(statements)).catch(this.toasts.reportError);
      return taskItemNumber;
    } catch (error) {
      throw this.toasts.reportAndWrap(error);
    } finally {
      this.underWay.delete(uuid);
    }
  }
}

function tableOf({ documentType }: TaskList) {
  return documentType === TaskDocumentType.opportunity ? opportunityTable : contractTable;
}
