import { booleanAttribute, Component, input, model } from '@angular/core';
import { IonItem, IonToggle } from '@ionic/angular';

/** A setting with a switch. The element's content describes it, below the title. */
@Component({
  selector: 'app-switch-row',
  imports: [IonItem, IonToggle],
  template: `
    <ion-item>
      <ion-toggle
        justify="space-between"
        [checked]="isOn()"
        [disabled]="disabled()"
        [color]="color()"
        (ionChange)="isOn.set($event.detail.checked)"
      >
        <span class="title">{{ title() }}</span>
        <span class="detail"><ng-content /></span>
      </ion-toggle>
    </ion-item>
  `,
  styles: `
    :host {
      display: block;
    }

    ion-toggle {
      padding-block: 8px;
    }

    span {
      display: block;
      line-height: normal;
      white-space: normal;
    }

    .title {
      font-weight: 600;
    }

    .detail {
      color: var(--ion-color-medium);
      font-size: var(--mlo-text-small);
    }
  `,
})
export class SwitchRowComponent {
  readonly title = input.required<string>();
  readonly isOn = model.required<boolean>();
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly color = input('primary');
}
