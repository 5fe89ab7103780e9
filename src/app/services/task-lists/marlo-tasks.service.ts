import { inject, Service, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import type { TaskDocumentType } from '../../infrastructure/enums/tasks';
import type { Contract } from '../reference/contract';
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

/** The task list that the user works on, whichever area has led to it. */
@Service()
export class MarloTasksService {
  private readonly navigation = inject(NavController);
  readonly taskList = signal<TaskList | null>(null);

  async goToTasksPage(taskList: TaskList): Promise<void> {
    this.taskList.set(taskList);
    await this.navigation.navigateForward('/tasks');
  }
}
