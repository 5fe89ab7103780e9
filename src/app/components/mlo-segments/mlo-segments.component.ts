import { booleanAttribute, Component, input, model } from '@angular/core';
import { IonLabel, IonSegment, IonSegmentButton, type SegmentCustomEvent } from '@ionic/angular';

export interface Segment<T> {
  readonly value: T;
  readonly text: string;
}

/** A choice between a few options that are all visible, such as the parts of a page. */
@Component({
  selector: 'mlo-segments',
  imports: [IonLabel, IonSegment, IonSegmentButton],
  template: `
    <ion-segment [class.lesser]="lesser()" [value]="value()" [disabled]="disabled()" (ionChange)="choose($event)">
      @for (segment of segments(); track segment.value) {
        <ion-segment-button [value]="segment.value"
          ><ion-label>{{ segment.text }}</ion-label></ion-segment-button
        >
      }
    </ion-segment>
  `,
  styles: `
    :host {
      display: block;
      width: 100%; /* in an iPhone's toolbar it would be only as wide as its text */
      max-width: 720px;
      margin-inline: auto;
    }

    :host-context(.ios) {
      box-sizing: border-box;
      padding: 4px 16px;
    }

    ion-segment {
      width: 100%;
    }

    /* So that four of them fit on the smallest phone. */
    ion-segment-button {
      min-width: 0;
      --padding-start: 4px;
      --padding-end: 4px;
    }

    @media (max-width: 359px) {
      ion-segment-button {
        font-size: 0.75rem;
      }
    }

    /* The chosen one lies on a ground of its own, in both looks. */
    :host(.lesser) {
      box-sizing: border-box;
      padding: 2px 16px;
    }

    .lesser {
      background: none;
    }

    .lesser > ion-segment-button {
      --border-radius: var(--mlo-radius);
      --border-width: 0;
      --color-checked: var(--ion-color-primary);
      --indicator-box-shadow: none;
      --indicator-color: var(--ion-background-color);
      --indicator-height: var(--mlo-tap);
    }

    .lesser > ion-segment-button::part(indicator-background) {
      border-radius: var(--mlo-radius);
    }
  `,
  host: { '[class.lesser]': 'lesser()' },
})
export class MarloSegmentsComponent<T extends string | number> {
  readonly segments = input.required<readonly Segment<T>[]>();
  readonly value = model.required<T>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Chooses how a part is shown, below the choice of the part. */
  readonly lesser = input(false, { transform: booleanAttribute });

  protected choose({ detail }: SegmentCustomEvent): void {
    this.value.set(detail.value as T);
  }
}
