import { inject, Service } from '@angular/core';
import type { Rows, Statement } from '../../../infrastructure/database/sql';
import { code, number, orNone, Table, text } from '../../../infrastructure/database/table';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { TableName } from '../../../infrastructure/enums/table-name';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { Company } from '../../../services/account/company';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import {
  type DownloadedList,
  ofCompany,
  recordsMatchedBy,
  type RequestedList,
} from '../../../services/relay/downloaded-list';
import { ListStore } from '../../../services/relay/list-store';
import { Task, type TaskEntry, taskTable } from '../task/task';

/** Identifies a task list and its company. */
export interface TaskListKey {
  readonly companyUuid: string;
  readonly taskListId: number;
  readonly documentType: TaskDocumentType;
}

/** When a list was last downloaded. */
class TaskRefreshDate {
  /** Assigned by the database. */
  id: number | null = null;
  companyUuid = '';
  /** The number of the task list. */
  documentId = 0;
  documentType: TaskDocumentType = TaskDocumentType.contract;
  refreshDate = '';
}

const refreshDateTable = new Table(
  TableName.taskRefreshDates,
  () => new TaskRefreshDate(),
  column => ({
    id: column('id', orNone(number)),
    companyUuid: column('companyUuid', text),
    documentId: column('documentId', number),
    documentType: column('documentType', code(TaskDocumentType)),
    refreshDate: column('refreshDate', text),
  }),
);

/** The back office's code for the source of a task list. */
const BrimleyLibrarySource = { tasks: 2 } as const;

/** Requests a whole list, not just what has changed since a row version. */
export function taskListRequest(documentId: number): RequestedList {
  return {
    name: 'Tasks',
    endpoint: Endpoint.getTasksForDocument,
    payload: { documentId, documentType: BrimleyLibrarySource.tasks, lastKnownRowVersion: 0 },
    member: 'tasks',
  };
}

/** The task lists on the device, as of the last download. */
@Service()
export class TaskStore {
  private readonly database = inject(MarloDatabaseService);
  private readonly lists = inject(ListStore);

  /** The download that replaces the stored list. */
  downloadOf(key: TaskListKey): DownloadedList<TaskEntry> {
    const { companyUuid, taskListId, documentType } = key;
    const rowsOf = recordsMatchedBy('serverId', taskTable, { among: tasksOf(key) });
    return {
      ...taskListRequest(taskListId),
      rows: async (entries, download) => {
        const list = { relatedDocServerId: taskListId, relatedDocType: documentType };
        const tasks = entries.map(entry => withChanges(Task.fromServerResponse(entry), list));
        const stamps = await download.keysOf(refreshDateTable, stampOf(key));
        const stamp = {
          id: Number(stamps.takeStored()) || null,
          companyUuid,
          documentId: taskListId,
          documentType,
          refreshDate: download.askedAt,
        };
        return [...(await rowsOf(tasks, download)), { table: refreshDateTable, records: [stamp] }];
      },
    };
  }

  getAllForDocument(key: TaskListKey): Promise<Task[]> {
    return this.database.read(taskTable, tasksOf(key));
  }

  async getLastSyncDate(key: TaskListKey): Promise<string | null> {
    const [stamp] = await this.database.read(refreshDateTable, stampOf(key));
    return stamp?.refreshDate ?? null;
  }

  /** Statements that delete a company's task lists. Run them in one transaction. */
  deletionOf(company: Company): Statement[] {
    const { condition, values } = ofCompany(company);
    return [taskTable, refreshDateTable].map(({ name }) => ({ sql: `DELETE FROM ${name} WHERE ${condition}`, values }));
  }

  /** Stores a new task. A download may have stored it already, if it was faster than the reply to saving the task. */
  add(key: TaskListKey, task: Task): Promise<void> {
    const statements = [deletionOfTasks(key, [task.serverId]), ...taskTable.replace([task])];
    return this.lists.enqueue(() => this.database.executeTogether(statements));
  }

  /** Updates a stored task. Does nothing if the list no longer contains it. */
  update(key: TaskListKey, { uuid: _, companyUuid: __, ...changes }: Task): Promise<void> {
    const rows = tasksWithIds(key, [changes.serverId]);
    return this.lists.enqueue(() => this.database.executeTogether(taskTable.updateWhere(rows, changes)));
  }

  delete(key: TaskListKey, serverIds: readonly (number | null)[]): Promise<void> {
    return this.lists.enqueue(() => this.database.executeTogether([deletionOfTasks(key, serverIds)]));
  }
}

function tasksOf({ companyUuid, taskListId, documentType }: TaskListKey): Rows {
  return {
    condition: 'companyUuid = ? AND relatedDocServerId = ? AND relatedDocType = ?',
    values: [companyUuid, taskListId, documentType],
  };
}

function tasksWithIds(key: TaskListKey, serverIds: readonly (number | null)[]): Rows {
  const [list, tasks] = [tasksOf(key), taskTable.rowsWhere('serverId', serverIds)];
  return { condition: `${list.condition} AND ${tasks.condition}`, values: [...list.values, ...tasks.values] };
}

function deletionOfTasks(key: TaskListKey, serverIds: readonly (number | null)[]): Statement {
  const { condition, values } = tasksWithIds(key, serverIds);
  return { sql: `DELETE FROM ${taskTable.name} WHERE ${condition}`, values };
}

function stampOf({ companyUuid, taskListId, documentType }: TaskListKey): Rows {
  return {
    condition: 'companyUuid = ? AND documentId = ? AND documentType = ?',
    values: [companyUuid, taskListId, documentType],
  };
}
