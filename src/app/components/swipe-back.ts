import { effect, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular';

/** For a page: while it is held, no swipe leaves it. The toolkit would have swept it away before anybody can ask. */
export function holdSwipeBack(isHeld: () => boolean): void {
  const outlet = inject(IonRouterOutlet, { optional: true });
  effect(onCleanup => {
    if (!outlet?.nativeEl.swipeGesture || !isHeld()) return;
    outlet.swipeGesture = false;
    onCleanup(() => (outlet.swipeGesture = true));
  });
}
