import { Component, signal } from '@angular/core';
import { IonButton, IonContent } from '@ionic/angular';
import { Task } from '../app/areas/tasks/task/task';
import { TaskTree } from '../app/areas/tasks/task/task-tree';
import { timelineRows } from '../app/areas/tasks/timeline/timeline-rows';
import { MarloGanttComponent } from '../app/components/mlo-gantt/mlo-gantt.component';

/** The timeline of two thousand tasks, all of them open: `npm run bench` draws and scrolls it. */
@Component({
  selector: 'app-long-timeline',
  imports: [IonButton, IonContent, MarloGanttComponent],
  template: `
    <ion-content [scrollY]="false">
      <ion-button (click)="tree.set(tree() ? undefined : treeOf(tasks))">Draw</ion-button>
      @if (tree(); as tree) {
        <mlo-gantt range="all" [rows]="timelineRows(tree)" [open]="sections" />
      }
    </ion-content>
  `,
})
export class LongTimelinePage {
  protected readonly tasks = Array.from({ length: 2000 }, (_, i) => aTask(i + 1));
  protected readonly sections = new Set(this.tasks.filter(task => task.nestedSection).map(({ uuid }) => uuid));
  protected readonly tree = signal<TaskTree | undefined>(undefined);
  protected readonly treeOf = (tasks: readonly Task[]) => new TaskTree(tasks);
  protected readonly timelineRows = timelineRows;
}

/** Twenty sections, the first of which has a thousand tasks. */
function aTask(serverId: number): Task {
  const day = (days: number) => new Date(Date.UTC(2026, 0, days)).toISOString();
  return Object.assign(new Task(), {
    serverId,
    sortOrder: serverId,
    prevLevel: serverId <= 20 ? 0 : serverId <= 1020 ? 1 : 2 + (serverId % 19),
    nestedSection: serverId <= 20,
    title: `Task ${serverId}`,
    startDate: day(serverId % 700),
    endDate: day((serverId % 700) + 10),
    completePercent: serverId % 101,
  });
}
