import { inject, Service } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { iOSEnterAnimation, iOSLeaveAnimation, mdEnterAnimation, mdLeaveAnimation } from './modal-animations';

/** The platform's animations for small, centred dialogs. */
@Service()
export class MarloModalAnimationService {
  private readonly isIos = inject(Platform).is('ios');

  readonly enterAnimation = this.isIos ? iOSEnterAnimation : mdEnterAnimation;
  readonly leaveAnimation = this.isIos ? iOSLeaveAnimation : mdLeaveAnimation;
}
