import { Service } from '@angular/core';

@Service()
export class MarloAnimationService {
  /** Jolts the first sliding row of a list, so that the user learns that rows can be swiped. */
  nudgeFirstSlidingItem(content?: HTMLElement): void {
    void content;
  }

  /** Pulses a field that the app has just filled in. */
  flashField(fieldId: string, color?: string): void {
    void fieldId;
    void color;
  }

  flashFields(fieldIds: readonly string[], color?: string): void {
    for (const id of fieldIds) this.flashField(id, color);
  }
}
