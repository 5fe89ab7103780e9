import { inject, Service } from '@angular/core';
import { PreloadAllModules, type Route } from '@angular/router';
import { delay, from, type Observable, switchMap } from 'rxjs';
import { loadIcons } from './platform/icons';
import { MarloAppService } from './services/app/marlo-app.service';

const timeToDrawHome = 500;

/**
 * Loads every page before it is asked for, and in a browser the icons, but only when the home page is there: nothing may
 * keep that waiting.
 */
@Service()
export class PreloadAfterStartUp extends PreloadAllModules {
  private readonly homeIsDrawn = from(inject(MarloAppService).startUp).pipe(delay(timeToDrawHome));

  constructor() {
    super();
    this.homeIsDrawn.pipe(switchMap(loadIcons)).subscribe({ error: () => undefined }); // they still come one by one
  }

  override preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return this.homeIsDrawn.pipe(switchMap(() => super.preload(route, load)));
  }
}
