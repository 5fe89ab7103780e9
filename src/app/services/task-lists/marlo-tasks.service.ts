import { inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { TaskDocumentType } from '../../infrastructure/enums/tasks';
import { MarloModalService } from '../overlays/marlo-modal.service';
import { type Contract, isQuotation } from '../reference/contract';
import type { Opportunity } from '../reference/opportunity';

type TaskListParent =
  | { readonly documentType: typeof TaskDocumentType.opportunity; readonly parentDocument: Opportunity }
  | {
      readonly documentType: typeof TaskDocumentType.contract | typeof TaskDocumentType.quote;
      readonly parentDocument: Contract;
    };

/** The task list of a document, which may have none yet. */
export type TaskList = TaskListParent & {
  /** The document's number. */
  readonly documentName: string;
  /** The back office's id of a task to show at once. */
  readonly taskToOpenId?: number;
};

export function taskListOf(contract: Contract): TaskList {
  return {
    documentType: isQuotation(contract) ? TaskDocumentType.quote : TaskDocumentType.contract,
    documentName: contract.contractNumber,
    parentDocument: contract,
  };
}

/** The open task list, whichever area it was opened from. */
@Service()
export class MarloTasksService {
  private readonly modals = inject(MarloModalService);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);

  readonly taskList = signal<TaskList | null>(null);
  /** The back office's id of the task that was opened last. */
  readonly activeTaskServerId = signal<number | null>(null);

  /** Opens a task list, unless the user wants to keep unsaved changes. */
  async goToTasksPage(taskList: TaskList): Promise<void> {
    if (!(await this.goBackIfNeeded())) return;
    this.taskList.set(taskList);
    await this.navigation.navigateForward('/tasks');
  }

  /** Closes an open task list first: there can only be one. */
  private async goBackIfNeeded(): Promise<boolean> {
    if (!(await this.modals.dismissAll())) return false;
    if (this.router.url.includes('/tasks')) await this.navigation.navigateRoot('/home');
    return true;
  }
}
