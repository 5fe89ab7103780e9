import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { MarloAccessService } from './services/account/marlo-access.service';
import { MarloIdentityService } from './services/account/marlo-identity.service';
import { MarloAppService } from './services/app/marlo-app.service';
import { MarloLayoutService } from './services/app/marlo-layout.service';

/** Pages of what another page has opened: it was held in memory, and went with it. */
const pagesOfSomethingOpen = /^\/(plant\/)?(tabs|tasks|off-hire)/;

/**
 * Pages rely on the home page having started the app up. A web view that the phone has closed for want of memory comes
 * back on the page where it was, without a home page before it: then it is started up here.
 */
export const startedUp: CanActivateFn = async (_, { url }) => {
  const router = inject(Router);
  if (router.navigated) return true;
  if (pagesOfSomethingOpen.test(url)) return router.parseUrl('/home');
  const app = inject(MarloAppService);
  const identity = inject(MarloIdentityService);
  const access = inject(MarloAccessService);
  const layout = inject(MarloLayoutService);
  try {
    await app.init();
    layout.toggleDarkTheme();
    await identity.init();
    await access.testDevice();
    return (access.isSecure() && !access.accountIsLocked()) || router.parseUrl('/home'); // which says why
  } catch {
    return router.parseUrl('/home'); // which tries again, and shows that it does
  }
};
