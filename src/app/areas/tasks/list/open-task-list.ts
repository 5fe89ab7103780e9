import { computed, inject, Service, signal } from '@angular/core';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import { UntoldError } from '../../../infrastructure/utils/told-error';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { contractTable } from '../../../services/reference/contract';
import { opportunityTable } from '../../../services/reference/opportunity';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import type { OpenRecord } from '../../../services/relay/record-change';
import { Refusal } from '../../../services/relay/relay-failure';
import { MarloTasksService, type TaskList } from '../../../services/task-lists/marlo-tasks.service';
import type { Task } from '../task/task';
import { TaskTree } from '../task/task-tree';
import { NextItemRefs } from './next-item-refs';
import { type TaskListKey, TaskStore } from './task-store';
import { TaskUpdates } from './task-updates';

/** The list that the page shows. It stays with the company that it was opened for, whichever is current later. */
@Service({ autoProvided: false })
export class OpenTaskList {
  private readonly companies = inject(MarloCompanyService);
  private readonly database = inject(MarloDatabaseService);
  private readonly itemRefs = inject(NextItemRefs);
  private readonly downloads = inject(MarloDownloadService);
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
  /** The back office may have something else than the device: the list is to be asked for again. */
  mayDiffer = false;
  private readonly newList: OpenRecord<number> = {};
  private isRefreshing = false;

  /** What is on the device. Rejects when it can't be read; the user has been told. */
  async read(): Promise<void> {
    const key = this.key();
    const [tasks, lastSync] = await Promise.all([this.store.getAllForDocument(key), this.store.getLastSyncDate(key)]);
    this.lastSync.set(lastSync);
    this.tree.set(new TaskTree(tasks));
  }

  /** Gets the whole list anew. When that fails, the user is told at the edge of the screen, and has what was there before. */
  async refresh(): Promise<void> {
    const hasChanged = this.mayDiffer;
    this.mayDiffer = false;
    this.isRefreshing = true;
    try {
      this.companies.mustBeCurrent(this.company);
      await this.downloads.download(this.store.downloadOf(this.key()), { isQuiet: true, hasChanged });
    } catch (error) {
      this.mayDiffer ||= hasChanged;
      if (error instanceof Refusal)
        await this.plainToasts.show(error.reason, { header: "Couldn't Sync Tasks", duration: 5000 });
      else if (error instanceof UntoldError) await this.plainToasts.show("Couldn't sync Tasks");
      else this.toasts.unlessTold(error);
    } finally {
      this.isRefreshing = false;
    }
    await this.read();
  }

  /** Has the back office make the list, unless it has one by now. False when it has not; the user has been told. */
  async createTaskList(): Promise<boolean> {
    const taskItemNumber = await this.updates.createTaskList(
      { company: this.company, taskList: this.opened() },
      this.newList,
    );
    if (!taskItemNumber) {
      this.toasts.error("Something's Not Right", 'The server failed to create a new Task List for this document');
      return false;
    }
    const { uuid } = this.document();
    this.opened.update(
      list => ({ ...list, parentDocument: withChanges(list.parentDocument, { taskItemNumber }) }) as TaskList,
    );
    const table = this.documentType() === TaskDocumentType.opportunity ? opportunityTable : contractTable;
    await this.database.executeTogether(table.update('uuid', uuid, { taskItemNumber }));
    return true;
  }

  /** The reference that the back office suggests for a new item; none when it can't be had, of which the user is told. */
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

  /** Saves a task in the back office, which everybody else then sees. Rejects when it is not taken. */
  async sendChangeToBrimley(task: Task, open?: OpenRecord<Task>): Promise<void> {
    this.mayDiffer = true;
    const saved = await this.updates.perform(DiaryEntryAction.edit, task, this.place(), open);
    if (task.serverId === null) return; // it comes with the download
    this.tree.update(
      tree => tree && new TaskTree(tree.tasks.map(old => (old.serverId === saved.serverId ? saved : old))),
    );
    // The back office has it, whatever becomes of the device's own copy.
    await this.store.update(this.key(), saved).catch(this.toasts.unlessTold);
  }

  /** Deletes a task with all that is below it. Rejects when it can't be done. */
  async deleteTask(task: Task, open?: OpenRecord<Task>): Promise<void> {
    // A download under way was asked for before, and would bring it back.
    const mustRefresh = this.mayDiffer || this.isRefreshing;
    this.mayDiffer = true;
    await this.updates.perform(DiaryEntryAction.delete, task, this.place(), open);
    const ids = this.tree()!
      .withAllBelow(task)
      .map(({ serverId }) => serverId);
    await this.store.delete(this.key(), ids);
    this.mayDiffer = mustRefresh;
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
