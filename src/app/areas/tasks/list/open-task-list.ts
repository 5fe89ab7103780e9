import { computed, inject, Service, signal } from '@angular/core';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { withChanges } from '../../../infrastructure/utils/changes';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { EditedRecord } from '../../../services/relay/edited-record';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { ListRefusal } from '../../../services/relay/relay-failure';
import { MarloTasksService, type TaskList } from '../../../services/task-lists/marlo-tasks.service';
import type { Task } from '../task/task';
import { TaskTree } from '../task/task-tree';
import { NextItemRefs } from './next-item-refs';
import { TaskListCreation } from './task-list-creation';
import { type TaskListKey, TaskStore } from './task-store';
import { TaskUpdates } from './task-updates';

/** The task list on the page. It belongs to the company it was opened for, even if another one becomes current. */
@Service({ autoProvided: false })
export class OpenTaskList {
  private readonly companies = inject(MarloCompanyService);
  private readonly creation = inject(TaskListCreation);
  private readonly downloads = inject(MarloDownloadService);
  private readonly itemRefs = inject(NextItemRefs);
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly store = inject(TaskStore);
  private readonly toasts = inject(MarloToastsService);
  private readonly updates = inject(TaskUpdates);

  private readonly company = this.companies.requireCurrentCompany();
  private readonly opened = signal<TaskList>(inject(MarloTasksService).taskList()!);
  /** The document that the list belongs to. */
  readonly document = computed(() => this.opened().parentDocument);
  readonly documentType = computed(() => this.opened().documentType);
  readonly documentName = this.opened().documentName;
  readonly taskToOpenId = this.opened().taskToOpenId;
  /** None, or 0, for a document without a list. */
  readonly taskListId = computed(() => this.document().taskItemNumber);

  /** None until the list has been read. */
  readonly tree = signal<TaskTree | undefined>(undefined);
  readonly lastSync = signal<string | null>(null);
  /** The list may have changed in the back office and must be downloaded again. */
  needsRefresh = false;

  /** Reads the stored list. Rejects if that fails; the error has already been shown. */
  async read(): Promise<void> {
    const key = this.key();
    const [tasks, lastSync] = await Promise.all([this.store.getAllForDocument(key), this.store.getLastSyncDate(key)]);
    this.lastSync.set(lastSync);
    this.tree.set(new TaskTree(tasks));
  }

  /** Downloads the whole list again. If that fails, shows a plain toast and keeps the stored list. */
  async refresh(): Promise<void> {
    const wasNeeded = this.needsRefresh;
    this.needsRefresh = false;
    try {
      this.companies.assertCurrent(this.company);
      await this.downloads.download(this.store.downloadOf(this.key()), { isQuiet: true });
    } catch (error) {
      this.needsRefresh ||= wasNeeded;
      if (error instanceof ListRefusal)
        await this.plainToasts.show(error.reason, { header: "Couldn't Sync Tasks", duration: 5000 });
      else if (error instanceof UserFacingError) await this.plainToasts.show("Couldn't sync Tasks");
      else this.toasts.reportError(error);
    }
    await this.read();
  }

  /** Looks for a list that was created after the document was read. Waits for one that is being created. */
  async findTaskList(): Promise<void> {
    this.setTaskListId(await this.creation.findNumber(this.opened()));
  }

  /** Creates a task list in the back office if there is none yet. Rejects if that fails. */
  async createTaskList(): Promise<void> {
    this.setTaskListId(await this.creation.create(this.company, this.opened()));
  }

  private setTaskListId(taskItemNumber: number): void {
    this.opened.update(
      list => ({ ...list, parentDocument: withChanges(list.parentDocument, { taskItemNumber }) }) as TaskList,
    );
  }

  /** A suggested reference for a new item; '' if the back office gives none. */
  getNextItemRef({ prevLevel }: Task): Promise<string> {
    const tree = this.tree()!;
    const parent = tree.tasks.find(({ serverId }) => serverId === prevLevel);
    return this.itemRefs.getNext({
      companyId: this.company.id,
      prevItemRef: tree.newestUnder(prevLevel)?.itemRef ?? '',
      currentTreeLevel: tree.levelOf({ prevLevel })!,
      parentItemRef: parent?.itemRef ?? '',
    });
  }

  /**
   * Saves a task in the back office. Rejects if that fails. Shows the task without waiting for the next download. If
   * that failed, users would miss a new task and add it again.
   */
  async sendChangeToBrimley(task: Task, record?: EditedRecord<Task>): Promise<void> {
    this.needsRefresh = true;
    const saved = await this.updates.perform(DiaryEntryAction.edit, task, this.place(), record);
    const isListed = this.tree()!.tasks.some(({ serverId }) => serverId === task.serverId);
    const storing = isListed ? this.replace(saved) : this.add(saved);
    await storing.catch(this.toasts.reportError); // the task has been saved all the same
  }

  /** The back office places a new task after its siblings. */
  private add(task: Task): Promise<void> {
    const tree = this.tree()!;
    const sortOrder = task.sortOrder || (tree.newestUnder(task.prevLevel)?.sortOrder ?? 0) + 1;
    const { companyUuid, taskListId: relatedDocServerId, documentType: relatedDocType } = this.key();
    const added = withChanges(task, { companyUuid, relatedDocServerId, relatedDocType, sortOrder });
    const others = tree.tasks.filter(({ serverId }) => serverId !== added.serverId);
    this.tree.set(new TaskTree([...others, added]));
    return this.store.add(this.key(), added);
  }

  private replace(task: Task): Promise<void> {
    const tasks = this.tree()!.tasks.map(old => (old.serverId === task.serverId ? task : old));
    this.tree.set(new TaskTree(tasks));
    return this.store.update(this.key(), task);
  }

  /** Deletes a task and all its descendants. Rejects if that fails. */
  async deleteTask(task: Task, record?: EditedRecord<Task>): Promise<void> {
    const neededRefresh = this.needsRefresh;
    this.needsRefresh = true;
    await this.updates.perform(DiaryEntryAction.delete, task, this.place(), record);
    const ids = this.tree()!
      .withDescendants(task)
      .map(({ serverId }) => serverId);
    await this.store.delete(this.key(), ids);
    this.needsRefresh = neededRefresh;
    await this.read();
  }

  private place() {
    return { company: this.company, taskList: this.opened(), tree: this.tree()! };
  }

  private key(): TaskListKey {
    const { uuid: companyUuid } = this.company;
    return { companyUuid, taskListId: this.taskListId()!, documentType: this.documentType() };
  }
}
