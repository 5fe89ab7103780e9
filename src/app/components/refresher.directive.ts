import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';

const noGesture = { enable: () => undefined, destroy: () => undefined };

/**
 * Works around an error in Ionic. If the user leaves the page while a refresher springs back, Ionic still accesses the
 * refresher's gesture, which has already been destroyed.
 */
@Directive({ selector: 'ion-refresher' })
export class RefresherDirective {
  constructor() {
    const refresher = inject<ElementRef<{ gesture?: typeof noGesture }>>(ElementRef).nativeElement;
    inject(DestroyRef).onDestroy(() => setTimeout(() => (refresher.gesture ??= noGesture)));
  }
}
