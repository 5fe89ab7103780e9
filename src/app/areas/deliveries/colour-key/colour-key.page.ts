import { Component } from '@angular/core';
import { IonItem, IonLabel, IonList } from '@ionic/angular';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';

/** Explains the colours of quantities. */
@Component({
  selector: 'app-colour-key',
  imports: [IonItem, IonLabel, IonList, MarloIconComponent],
  template: `
    <ion-list>
      @for (state of states; track state.heading) {
        <ion-item [lines]="$last ? 'none' : 'full'">
          <mlo-icon slot="start" name="square" [style.color]="'var(--mlo-' + state.name + ')'" />
          <ion-label class="ion-text-wrap">
            <h2>{{ state.heading }}</h2>
            <em>This</em> plus <em>Delivered</em>&ngsp;<strong>{{ state.comparison }}</strong>&ngsp;<em>Ordered</em>
          </ion-label>
        </ion-item>
      }
    </ion-list>
  `,
  styles: `
    h2 {
      font-size: var(--mlo-text-large);
    }
  `,
})
export class ColourKeyPage {
  protected readonly states = [
    { name: 'over-delivered', heading: 'Over-Delivered', comparison: 'exceeds' },
    { name: 'as-expected', heading: 'As Expected', comparison: 'equals' },
    { name: 'under-delivered', heading: 'Under-Delivered', comparison: 'is less than' },
  ];
}
