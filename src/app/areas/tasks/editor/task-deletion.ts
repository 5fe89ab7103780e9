import { inject, Service } from '@angular/core';
import { html } from '../../../infrastructure/utils/html';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { Task } from '../task/task';
import type { TaskTree } from '../task/task-tree';

/** Checks whether a task can be deleted, and asks the user to confirm. */
@Service()
export class TaskDeletion {
  private readonly alerts = inject(MarloAlertService);
  private readonly toasts = inject(MarloToastsService);

  async isConfirmed(task: Task, tree: TaskTree): Promise<boolean> {
    const children = tree.childrenOf(task).length;
    if (task.compItem) return this.refuse('Task is part of a recursive series and cannot be deleted');
    if (children && !task.compNew) return this.refuse('Section is not empty');
    const entries = `${children} associated ${children === 1 ? 'entry' : 'entries'}`;
    const warning = children
      ? `Deleting this Recurring Task will also delete its ${entries}.`
      : 'This action cannot be undone.';
    const message = html`${warning} <br /><br /><strong>Continue?</strong>`;
    return this.alerts.ask('Delete Task', message, 'Delete', 'danger');
  }

  private refuse(reason: string): boolean {
    this.toasts.error('Not Supported', reason);
    return false;
  }
}
