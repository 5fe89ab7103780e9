import { effect, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular';

/** Disables swiping back on a page. A swipe would remove the page before the app can ask the user. */
export function disableSwipeBackWhile(isHeld: () => boolean): void {
  const outlet = inject(IonRouterOutlet, { optional: true });
  effect(onCleanup => {
    if (!outlet?.nativeEl.swipeGesture || !isHeld()) return;
    outlet.swipeGesture = false;
    onCleanup(() => (outlet.swipeGesture = true));
  });
}
