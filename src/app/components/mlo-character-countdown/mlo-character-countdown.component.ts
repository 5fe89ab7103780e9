import { Component, computed, input, numberAttribute } from '@angular/core';

const warningThreshold = 200;
const dangerThreshold = 100;

/** Shows how much of the allowed length a text uses. */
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
    if (left <= dangerThreshold) return 'danger';
    return left <= warningThreshold ? 'warning' : 'medium';
  });
}
