import { booleanAttribute, Component, input, model } from '@angular/core';
import { IonToolbar } from '@ionic/angular';
import { MarloSegmentsComponent, type Segment } from '../mlo-segments/mlo-segments.component';
import type { GanttRange } from './time-axis';

/** Chooses the time range of a timeline. Place it in the page's header. */
@Component({
  selector: 'mlo-gantt-controls',
  imports: [IonToolbar, MarloSegmentsComponent],
  template: `
    <ion-toolbar>
      <mlo-segments secondary [segments]="ranges" [disabled]="disabled()" [(value)]="range" />
    </ion-toolbar>
  `,
  styles: `
    ion-toolbar {
      --background: var(--ion-color-light);
      --min-height: 48px;
    }
  `,
})
export class MarloGanttControlsComponent {
  readonly range = model.required<GanttRange>();
  readonly disabled = input(false, { transform: booleanAttribute });

  protected readonly ranges: readonly Segment<GanttRange>[] = [
    { value: 'week', text: 'Week' },
    { value: 'month', text: 'Month' },
    { value: 'year', text: 'Year' },
    { value: 'all', text: 'All' },
  ];
}
