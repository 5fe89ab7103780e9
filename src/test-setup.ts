import { setAssetPath } from '@ionic/core/components';

process.env['TZ'] = 'Europe/London';
// Generous time-outs, for machines that are busy with other work.
vi.setConfig({ testTimeout: 30_000 });
const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options) => waitFor(check, { timeout: 20_000, ...(options as object) });
vi.waitUntil = (check, options) => waitUntil(check, { timeout: 20_000, ...(options as object) });

/** Replaces observers that some components need but the test environment lacks. */
class NoObserver {
  readonly observe = () => undefined;
  readonly unobserve = () => undefined;
  readonly disconnect = () => undefined;
  readonly takeRecords = () => [];
}
Object.assign(globalThis, { IntersectionObserver: NoObserver, ResizeObserver: NoObserver });

// In the test environment, animation frames stop for good once a test with fake timers has delayed one.
globalThis.requestAnimationFrame = draw => Number(setTimeout(() => draw(performance.now()), 1000 / 60));
globalThis.cancelAnimationFrame = frame => clearTimeout(frame);

setAssetPath(document.baseURI); // otherwise every icon logs an error

/** All tests share one page, so remove overlays that the previous test has left open. */
beforeEach(() =>
  document.querySelectorAll('ion-alert, ion-loading, ion-modal, ion-popover').forEach(overlay => overlay.remove()),
);
