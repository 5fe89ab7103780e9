import { Component, signal } from '@angular/core';
import { IonItem, IonItemDivider, IonLabel } from '@ionic/angular';
import { MarloListComponent } from '../app/components/mlo-list/mlo-list.component';
import { MarloProblemBarComponent } from '../app/components/mlo-problem-bar/mlo-problem-bar.component';
import { requiredError, type Problem } from '../app/components/mlo-problem-bar/problem';
import { MarloSegmentsComponent } from '../app/components/mlo-segments/mlo-segments.component';

/** A list in all its states (loading, failed, empty, with rows), and the bar that shows the problems of a form. */
@Component({
  selector: 'app-list-examples',
  imports: [IonItem, IonItemDivider, IonLabel, MarloListComponent, MarloProblemBarComponent, MarloSegmentsComponent],
  template: `
    <ion-item-divider>Lists</ion-item-divider>
    <mlo-segments [segments]="states" [(value)]="state" />
    <mlo-list
      #list
      [rows]="state() === 'some' ? rows : state() === 'none' ? [] : undefined"
      [hasFailed]="state() === 'failed'"
      empty="There are no open orders"
    >
      @for (row of list.shown(); track row) {
        <ion-item
          ><ion-label>
            <h2>{{ row }}</h2>
            <p>Calder Aggregates Ltd</p>
          </ion-label></ion-item
        >
      }
    </mlo-list>

    <ion-item-divider>Problems</ion-item-divider>
    <mlo-problem-bar [problems]="problems" />
  `,
})
export class ListExamplesComponent {
  protected readonly states = [
    { value: 'some', text: 'Some' },
    { value: 'none', text: 'None' },
    { value: 'awaited', text: 'Awaited' },
    { value: 'failed', text: 'Failed' },
  ] as const;
  protected readonly state = signal<'some' | 'none' | 'awaited' | 'failed'>('some');
  protected readonly rows = ['0000000815', '0000000816', '0000000817'];
  protected readonly problems: Problem[] = [
    requiredError('Supplier'),
    requiredError('Contract'),
    { text: 'This Order exceeds your authorisation limit so will need approval', color: 'warning' },
  ];
}
