import { inject, Service } from '@angular/core';
import { MarloAppService } from '../app/marlo-app.service';

/** The toolkit's marks of a sliding row whose actions at the end are open. */
const openMarks = ['item-sliding-active-slide', 'item-sliding-active-options-end'];
const flashTime = 2000;

/** Short hints: a row that jolts because it can be swiped, a field that pulses because the app has filled it in. */
@Service()
export class MarloAnimationService {
  private readonly app = inject(MarloAppService);
  private readonly nudged = new WeakSet<Element>();

  /** Jolts the first sliding row of a list, so that the user learns that rows can be swiped. */
  nudgeFirstSlidingItem(content: ParentNode = document): void {
    setTimeout(() => {
      const sliding = content.querySelector('ion-item-sliding');
      const item = sliding?.querySelector('ion-item');
      if (!this.app.appSettings().nudgeSlidingItems || !sliding || !item || this.nudged.has(sliding)) return;
      this.nudged.add(sliding);
      const { disabled } = sliding;
      sliding.disabled = true; // no swipe during the hint
      setTimeout(() => {
        sliding.classList.add(...openMarks);
        item.classList.add('poke');
      }, 300);
      setTimeout(() => {
        sliding.classList.remove(...openMarks);
        item.classList.remove('poke');
        sliding.disabled = disabled;
        this.nudged.delete(sliding);
      }, 1700);
    }, 300);
  }

  /** Pulses a field that the app has just filled in. */
  flashField(fieldId: string, color?: string): void {
    const field = document.getElementById(fieldId);
    const box = field?.tagName.startsWith('MLO-') ? field.firstElementChild : field;
    if (!box) return;
    const flash = color ? `flash-${color}` : 'flash';
    box.classList.add(flash);
    box.classList.remove('invalid');
    setTimeout(() => box.classList.remove(flash), flashTime);
  }

  flashFields(fieldIds: readonly string[], color?: string): void {
    for (const id of fieldIds) this.flashField(id, color);
  }
}
