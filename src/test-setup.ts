import { setAssetPath } from '@ionic/core/components';

process.env['TZ'] = 'Europe/London';
vi.setConfig({ testTimeout: 30_000 }); // for machines that do several things at once

/** Stands in for observers that the test browser lacks and some controls count on. */
class NoObserver {
  readonly observe = () => undefined;
  readonly unobserve = () => undefined;
  readonly disconnect = () => undefined;
  readonly takeRecords = () => [];
}
Object.assign(globalThis, { IntersectionObserver: NoObserver, ResizeObserver: NoObserver });

setAssetPath(document.baseURI); // else every icon logs that it has no address
