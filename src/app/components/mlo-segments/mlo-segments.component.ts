import { booleanAttribute, Component, ElementRef, inject, input, model } from '@angular/core';
import { IonLabel, IonSegment, IonSegmentButton, type SegmentCustomEvent } from '@ionic/angular';

export interface Segment<T> {
  readonly value: T;
  readonly text: string;
}

/** A choice between a few visible options, such as the parts of a page. Choosing one scrolls the page to its top. */
@Component({
  selector: 'mlo-segments',
  imports: [IonLabel, IonSegment, IonSegmentButton],
  template: `
    <ion-segment [class.secondary]="secondary()" [value]="value()" [disabled]="disabled()" (ionChange)="choose($event)">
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

    ion-segment-button {
      min-width: 0;
      --padding-start: 0;
      --padding-end: 0;
    }

    /* Highlights the chosen segment with a background, on both platforms. */
    :host(.secondary) {
      box-sizing: border-box;
      padding: 2px 16px;
    }

    .secondary {
      background: none;
    }

    .secondary > ion-segment-button {
      --border-radius: var(--mlo-radius);
      --border-width: 0;
      --color-checked: var(--ion-color-primary);
      --indicator-box-shadow: none;
      --indicator-color: var(--ion-background-color);
      --indicator-height: var(--mlo-tap);
    }

    .secondary > ion-segment-button::part(indicator-background) {
      border-radius: var(--mlo-radius);
    }
  `,
  host: { '[class.secondary]': 'secondary()' },
})
export class MarloSegmentsComponent<T extends string | number> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly segments = input.required<readonly Segment<T>[]>();
  readonly value = model.required<T>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** A less prominent style, for segments below those that choose the part of the page. */
  readonly secondary = input(false, { transform: booleanAttribute });

  protected choose({ detail }: SegmentCustomEvent): void {
    this.value.set(detail.value as T);
    void this.host.closest('.ion-page')?.querySelector('ion-content')?.scrollToTop();
  }
}
