import { inject, Service } from '@angular/core';
import { PreloadAllModules, type Route } from '@angular/router';
import { delay, from, type Observable, switchMap } from 'rxjs';
import { loadIcons } from './platform/icons';
import { StartUp } from './services/app/start-up';

const timeToDrawHome = 500;

/** Preloads all pages, and in browsers the icons. Starts after the home page is ready, so as not to delay it. */
@Service()
export class PreloadAfterStartUp extends PreloadAllModules {
  private readonly homeIsDrawn = from(inject(StartUp).whenReady()).pipe(delay(timeToDrawHome));

  constructor() {
    super();
    this.homeIsDrawn.pipe(switchMap(loadIcons)).subscribe({ error: () => undefined }); // icons then load one by one
  }

  override preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return this.homeIsDrawn.pipe(switchMap(() => super.preload(route, load)));
  }
}
