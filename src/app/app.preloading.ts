import { inject, Service } from '@angular/core';
import { PreloadAllModules, type Route } from '@angular/router';
import { from, type Observable, switchMap } from 'rxjs';
import { MarloAppService } from './services/app/marlo-app.service';

/** Loads every page before it is asked for, but only when the home page is ready: nothing may keep that waiting. */
@Service()
export class PreloadAfterStartUp extends PreloadAllModules {
  private readonly app = inject(MarloAppService);

  override preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return from(this.app.startUp).pipe(switchMap(() => super.preload(route, load)));
  }
}
