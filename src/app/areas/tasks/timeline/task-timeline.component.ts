import { Component, computed, input, output } from '@angular/core';
import { MarloGanttComponent } from '../../../components/mlo-gantt/mlo-gantt.component';
import type { GanttRange } from '../../../components/mlo-gantt/time-axis';
import type { Task } from '../task/task';
import type { TaskTree } from '../task/task-tree';
import { timelineRows } from './timeline-rows';

/** A task list as a timeline, or a message if there is nothing to show. Fills the page. */
@Component({
  selector: 'app-task-timeline',
  imports: [MarloGanttComponent],
  template: `
    @if (rows().length) {
      <mlo-gantt [name]="documentName()" [rows]="rows()" [range]="range()" (tapped)="taskTapped.emit($event)" />
    } @else {
      <div class="nothing-here">
        <p>{{ nothing() }}</p>
        @if (tree().root) {
          <p>Or switch to <strong>List</strong> view to add a Task</p>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      box-sizing: border-box;
      height: 100%;
      padding-inline: env(safe-area-inset-left, 12px) env(safe-area-inset-right, 12px);
    }
  `,
})
export class TaskTimelineComponent {
  readonly tree = input.required<TaskTree>();
  readonly documentName = input.required<string>();
  readonly range = input.required<GanttRange>();
  /** The message if there are no tasks. */
  readonly nothing = input.required<string>();
  readonly taskTapped = output<Task>();

  protected readonly rows = computed(() => timelineRows(this.tree()));
}
