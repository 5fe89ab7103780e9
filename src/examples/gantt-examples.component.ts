import { Component, signal } from '@angular/core';
import { IonItemDivider } from '@ionic/angular';
import type { GanttRow } from '../app/components/mlo-gantt/gantt-row';
import { MarloGanttControlsComponent } from '../app/components/mlo-gantt/mlo-gantt-controls.component';
import { MarloGanttComponent } from '../app/components/mlo-gantt/mlo-gantt.component';
import { type GanttRange, toDays } from '../app/components/mlo-gantt/time-axis';

const today = Math.floor(toDays(new Date()));

/** A section and a recurring task to open, a bar of one day, a long text and a row without dates. */
@Component({
  selector: 'app-gantt-examples',
  imports: [IonItemDivider, MarloGanttComponent, MarloGanttControlsComponent],
  template: `
    <ion-item-divider>Timeline</ion-item-divider>
    <mlo-gantt-controls [(range)]="range" />
    <mlo-gantt name="1042" [rows]="rows" [range]="range()" (tapped)="tapped.set($event)" />
    <p class="ion-padding">Tapped: {{ tapped() || 'nothing' }}</p>
  `,
  styles: `
    mlo-gantt {
      height: 400px;
    }
  `,
})
export class GanttExamplesComponent {
  protected readonly range = signal<GanttRange>('month');
  protected readonly tapped = signal('');
  protected readonly rows: readonly GanttRow<string>[] = [
    aRow('Groundworks', 1, [-20, 12], { kind: 'section', isParent: true }),
    aRow('Drainage', 2, [-20, -4], { kind: 'section', isParent: true }),
    aRow('Foul drain to manhole 4', 3, [-20, -12], { done: 1 }),
    aRow('Surface water and the attenuation tank below the car park', 3, [-14, -4], { done: 0.7 }),
    aRow('Foundations', 2, [-2, 12], { done: 0.25 }),
    aRow('Progress meeting', 1, [0, 50], { kind: 'recurring', isParent: true }),
    aRow('First meeting', 2, [0, 0]),
    aRow('Air test', 1, [3, 3]),
    aRow('Not planned yet', 1, [Infinity, -Infinity]),
    aRow('Handover', 1, [200, 230]),
  ];
}

function aRow(
  label: string,
  level: number,
  [from, to]: [number, number],
  fields: Partial<GanttRow<string>> = {},
): GanttRow<string> {
  const span = { from: today + from, to: today + to };
  return { item: label, id: label, label, level, ...span, kind: 'item', isParent: false, done: 0, ...fields };
}
