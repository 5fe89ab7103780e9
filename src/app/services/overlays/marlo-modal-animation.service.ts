import { inject, Service } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { iOSEnterAnimation, iOSLeaveAnimation, mdEnterAnimation, mdLeaveAnimation } from './modal-animations';

/** How the small centred dialogs come and go on this platform. */
@Service()
export class MarloModalAnimationService {
  private readonly isIos = inject(Platform).is('ios');

  readonly enterAnimation = this.isIos ? iOSEnterAnimation : mdEnterAnimation;
  readonly leaveAnimation = this.isIos ? iOSLeaveAnimation : mdLeaveAnimation;
}
