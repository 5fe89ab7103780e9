import { Component, computed, inject, input, output } from '@angular/core';
import { IonProgressBar } from '@ionic/angular';
import { type Fact, MarloFactsComponent } from '../../../components/mlo-facts/mlo-facts.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { formatDate } from '../../../infrastructure/utils/dates';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloTasksService } from '../../../services/task-lists/marlo-tasks.service';
import type { TaskRow } from '../task/task-tree';

/** One item of a task list. */
@Component({
  selector: 'mlo-task',
  imports: [IonProgressBar, MarloFactsComponent, MarloIconComponent],
  templateUrl: './task-row.component.html',
  styleUrl: './task-row.component.css',
  host: {
    role: 'listitem',
    '[class.active]': 'isActive()',
    '[style.padding-inline-start.px]': '8 * (row().level - 1)',
  },
})
export class TaskRowComponent {
  private readonly settings = inject(MarloAppService).appSettings;
  private readonly tasks = inject(MarloTasksService);

  readonly row = input.required<TaskRow>();
  readonly taskTapped = output();
  readonly addTapped = output();
  readonly toggled = output();

  protected readonly task = computed(() => this.row().task);
  protected readonly isActive = computed(() => this.task().serverId === this.tasks.activeTaskServerId());
  protected readonly mayHoldMore = computed(() => this.task().nestedSection && !this.task().compNew);
  protected readonly dates = computed((): Fact[] => {
    const { startDate, endDate, completeDate, completePercent } = this.task();
    const shown = (date: string | null) => formatDate(date, this.settings().dateDisplayFormat);
    return [
      ['Start', shown(startDate) || '(none)', 'whole'],
      ['Finish', shown(endDate) || '(none)', 'whole'],
      ['Completed', shown(completeDate) || (completePercent ? `${completePercent}%` : '(none)'), 'whole'],
    ];
  });
}
