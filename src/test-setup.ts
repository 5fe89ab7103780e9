import { setAssetPath } from '@ionic/core/components';

process.env['TZ'] = 'Europe/London';
// For machines that do several things at once.
vi.setConfig({ testTimeout: 30_000 });
const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options) => waitFor(check, { timeout: 20_000, ...(options as object) });
vi.waitUntil = (check, options) => waitUntil(check, { timeout: 20_000, ...(options as object) });

/** Stands in for observers that the test browser lacks and some controls count on. */
class NoObserver {
  readonly observe = () => undefined;
  readonly unobserve = () => undefined;
  readonly disconnect = () => undefined;
  readonly takeRecords = () => [];
}
Object.assign(globalThis, { IntersectionObserver: NoObserver, ResizeObserver: NoObserver });

// The test browser's own frames stop for good, in later tests as well, once a test with a false clock has held one up.
globalThis.requestAnimationFrame = draw => Number(setTimeout(() => draw(performance.now()), 1000 / 60));
globalThis.cancelAnimationFrame = frame => clearTimeout(frame);

setAssetPath(document.baseURI); // else every icon logs that it has no address

/** All tests share one page: what one has left open is not the next one's. */
beforeEach(() =>
  document.querySelectorAll('ion-alert, ion-loading, ion-modal, ion-popover').forEach(overlay => overlay.remove()),
);
