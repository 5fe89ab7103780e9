import { inject, Service } from '@angular/core';
import { MarloActionPickerService } from '../../../components/mlo-action-picker/marlo-action-picker.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloTasksService } from '../../../services/task-lists/marlo-tasks.service';
import { TaskEditPage } from '../editor/task-edit.page';
import { Task } from '../task/task';
import { OpenTaskList } from './open-task-list';

const kinds: Record<string, { icon: string | readonly [string, string]; fields: Partial<Task> }> = {
  Section: { icon: ['fas', 'folder-open'], fields: { nestedSection: true } },
  Task: { icon: ['far', 'calendar-check'], fields: {} },
  'Recurring Task': { icon: 'repeat', fields: { compNew: true, recRepeat: 1 } },
};

/** Adds and opens items of the task list. */
@Service({ autoProvided: false })
export class TaskActions {
  private readonly list = inject(OpenTaskList);
  private readonly modals = inject(MarloModalService);
  private readonly picker = inject(MarloActionPickerService);
  private readonly tasks = inject(MarloTasksService);

  /** Waits until the editor has closed. Returns whether the list has changed, as `open` does. */
  async add(parent: Task): Promise<boolean> {
    const actions = Object.entries(kinds).map(([text, { icon }]) => ({ text, icon, iconColor: 'primary' }));
    const kind = await this.picker.choose([{ actions }], 'Create New');
    if (!kind) return false;
    return this.open(Object.assign(new Task(), { prevLevel: parent.serverId, ...kinds[kind]!.fields }));
  }

  /** Does nothing for the root, which stands for the document itself. */
  async open(task: Task): Promise<boolean> {
    if (task.isTopLevel) return false;
    this.tasks.activeTaskServerId.set(task.serverId);
    return (await this.modals.show<boolean>(TaskEditPage, { list: this.list, task })) ?? false;
  }
}
