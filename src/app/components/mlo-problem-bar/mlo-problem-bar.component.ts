import { Component, computed, input } from '@angular/core';
import { IonFooter, IonItem, IonLabel } from '@ionic/angular';
import { asHtml } from '../../infrastructure/utils/html';
import { MarloIconComponent } from '../mlo-icon/mlo-icon.component';
import type { Problem } from './problem';

/** Lists errors and warnings at the bottom of a page. Hidden if there are none. */
@Component({
  selector: 'mlo-problem-bar',
  imports: [IonFooter, IonItem, IonLabel, MarloIconComponent],
  template: `
    @if (problems().length) {
      <ion-footer role="status">
        @for (group of groups(); track group.color) {
          <ion-item class="mlo-notice" lines="none" [class]="group.color">
            <mlo-icon slot="start" name="alert-circle" />
            <ion-label class="ion-text-wrap">
              @for (text of group.texts; track text) {
                <div [innerHTML]="text"></div>
              }
            </ion-label>
          </ion-item>
        }
      </ion-footer>
    }
  `,
})
export class MarloProblemBarComponent {
  readonly problems = input.required<readonly Problem[]>();

  protected readonly groups = computed(() =>
    (['danger', 'warning'] as const)
      .map(color => this.problems().filter(problem => problem.color === color))
      .filter(problems => problems.length)
      .map(problems => ({
        color: problems[0]!.color,
        texts: [...new Set(problems.map(({ text }) => String(asHtml(text))))].filter(text => text),
      })),
  );
}
