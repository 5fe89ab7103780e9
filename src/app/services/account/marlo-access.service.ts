import { computed, inject, Service, signal } from '@angular/core';
import { Foreground } from '../../platform/foreground';
import { ScreenLock } from '../../platform/screen-lock';
import { MarloIdentityService } from './marlo-identity.service';

/** Reasons to lock a signed-in user out of all features. Check them before opening a page without the home menu. */
@Service()
export class MarloAccessService {
  private readonly identity = inject(MarloIdentityService);
  private readonly screenLock = inject(ScreenLock);
  private readonly hasScreenLock = signal(false);

  /** The user's employee record in the current company is on hold. */
  readonly accountIsLocked = computed(() => this.identity.userEmployeeRecord()?.accountOnHold ?? false);
  private readonly useEnhancedSecurity = computed(() => this.identity.identity()?.mobileEnhancedSecurity ?? false);
  /** The device has a screen lock, or the back office does not ask for one. */
  readonly isSecure = computed(() => !this.useEnhancedSecurity() || this.hasScreenLock());
  readonly isOpen = computed(() => this.isSecure() && !this.accountIsLocked());

  constructor() {
    inject(Foreground).onReturn(() => void this.testDevice());
  }

  /**
   * Also tests the device if the back office doesn't ask for a screen lock yet: it may do so with the next reply. If
   * the check fails, the device counts as having no screen lock.
   */
  async testDevice(): Promise<void> {
    this.hasScreenLock.set(await this.screenLock.isSet().catch(() => false));
  }
}
