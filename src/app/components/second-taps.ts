import { timeIsUp } from '../services/overlays/marlo-toasts.service';

/** In milliseconds: the second tap of a double tap comes sooner, a tap on something new comes later. */
const doubleTapTime = 350;

/** A loader has no buttons. The tabs of a document stay in place, so a second tap would hit the same tab again. */
const harmless = 'ion-loading, ion-tabs ion-router-outlet';

/**
 * Ignores taps for a moment whenever a page or dialog opens or closes. On a slow phone, people tap "Save", "Close" or
 * an answer twice, and the second tap would hit what has just appeared there.
 */
export function ignoreSecondTapsEverywhere(): void {
  for (const change of ['ionNavWillChange', 'willPresent', 'willDismiss'])
    document.addEventListener(change, pageOrDialogChanges, { capture: true }); // the first one doesn't bubble
}

function pageOrDialogChanges(event: Event): void {
  const { target, detail } = event as CustomEvent<{ role?: string } | undefined>;
  if ((target as HTMLElement).matches(harmless)) return;
  if (detail?.role !== timeIsUp) ignoreSecondTap(); // nobody has tapped a message that closes by itself
}

/** Call this when a button replaces the one that has just been tapped. */
export function ignoreSecondTap(): void {
  const catcher = document.createElement('div');
  catcher.className = 'mlo-tap-catcher';
  document.body.append(catcher);
  // Unlike a timer, an animation starts once the change is on screen.
  catcher.animate([], doubleTapTime).onfinish = () => catcher.remove();
}
