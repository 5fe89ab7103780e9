import { inject, Service } from '@angular/core';
import { MarloAppService } from '../services/app/marlo-app.service';

const nudgeTime = 1700;
const flashTime = 2000;

/** Short hints: a row that jolts because it can be swiped, a field that pulses because the app has filled it in. */
@Service()
export class MarloAnimationService {
  private readonly app = inject(MarloAppService);

  /** Jolts the first sliding row of a list, so that the user learns that rows can be swiped. */
  nudgeFirstSlidingItem(content: ParentNode = document): void {
    setTimeout(() => {
      const sliding = content.querySelector('ion-item-sliding');
      if (!this.app.appSettings().nudgeSlidingItems || !sliding || isMoving(sliding)) return;
      const { disabled } = sliding;
      const options = Array.from(sliding.querySelectorAll('ion-item-options'));
      // During the hint, the row can't be swiped, and the options that it uncovers can't be tapped.
      sliding.disabled = true;
      for (const side of options) side.inert = true;
      sliding.classList.add('nudged');
      setTimeout(() => {
        sliding.classList.remove('nudged');
        sliding.disabled = disabled;
        for (const side of options) side.inert = false;
      }, nudgeTime);
    }, 300);
  }

  /** Pulses a field that the app has just filled in. */
  flashField(fieldId: string, color?: string): void {
    const field = document.getElementById(fieldId);
    const box = field?.querySelector('.mlo-field') ?? field;
    if (!box) return;
    const flash = color ? `flash-${color}` : 'flash';
    box.classList.add(flash);
    setTimeout(() => box.classList.remove(flash), flashTime);
  }

  flashFields(fieldIds: readonly string[], color?: string): void {
    for (const id of fieldIds) this.flashField(id, color);
  }
}

/** Whether the hint is already running, or the user is swiping the row. */
function isMoving({ classList }: Element): boolean {
  return classList.contains('nudged') || classList.contains('item-sliding-active-slide');
}
