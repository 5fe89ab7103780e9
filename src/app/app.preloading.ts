import { inject, Service } from '@angular/core';
import { PreloadAllModules, type Route } from '@angular/router';
import { delay, from, type Observable, switchMap } from 'rxjs';
import { MarloAppService } from './services/app/marlo-app.service';

const timeToDrawHome = 500;

/** Loads every page before it is asked for, but only when the home page is there: nothing may keep that waiting. */
@Service()
export class PreloadAfterStartUp extends PreloadAllModules {
  private readonly app = inject(MarloAppService);

  override preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return from(this.app.startUp).pipe(
      delay(timeToDrawHome),
      switchMap(() => super.preload(route, load)),
    );
  }
}
