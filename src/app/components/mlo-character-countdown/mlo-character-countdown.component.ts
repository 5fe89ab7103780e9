import { Component, computed, input, numberAttribute } from '@angular/core';

const closeToTheEnd = 200;
const nearlyThere = 100;

/** Tells under a text area how much of the allowed length the text uses. */
@Component({
  selector: 'mlo-character-countdown',
  template: `{{ length() }} / {{ maxLength() }}`,
  styles: `
    :host {
      display: block;
      font-size: var(--mlo-text-small);
      font-variant-numeric: tabular-nums;
      text-align: end;
    }
  `,
  host: { '[style.color]': '"var(--ion-color-" + color() + ")"' },
})
export class MarloCharacterCountdownComponent {
  readonly value = input<string | null>();
  readonly maxLength = input(0, { transform: numberAttribute });

  protected readonly length = computed(() => this.value()?.length ?? 0);
  protected readonly color = computed(() => {
    const left = this.maxLength() - this.length();
    if (left <= nearlyThere) return 'danger';
    return left <= closeToTheEnd ? 'warning' : 'medium';
  });
}
