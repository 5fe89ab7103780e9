import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import type { Comparison } from './comparison';
import { medianRatio } from './median-ratio';
import { savingADelivery, savingAnOrder, savingATimeSheet } from './saving-a-document';
import { storing } from './storing';

/** By route parameter. The functions need an injection context. */
const comparisons: Record<string, () => Comparison> = {
  'saving-a-delivery': savingADelivery,
  'saving-an-order': savingAnOrder,
  'saving-a-time-sheet': savingATimeSheet,
  storing,
};

/** Shows how many times longer the app takes than the least code that does the same. `npm run bench` reads the result. */
@Component({
  selector: 'app-comparison',
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-title>{{ name }}</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content class="ion-padding">
      <output>{{ result() }}</output>
    </ion-content>
  `,
})
export class ComparisonPage {
  protected readonly name = inject(ActivatedRoute).snapshot.params['name'] as string;
  protected readonly result = signal('');

  constructor() {
    const { ours, bare } = comparisons[this.name]!();
    medianRatio(ours, bare).then(
      ratio => this.result.set(String(ratio)),
      (error: Error) => this.result.set(error.message),
    );
  }
}
