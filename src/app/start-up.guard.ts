import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { MarloAccessService } from './services/account/marlo-access.service';
import { MarloCompanyService } from './services/account/marlo-company.service';
import { MarloIdentityService } from './services/account/marlo-identity.service';
import { MarloAppService } from './services/app/marlo-app.service';
import { MarloLayoutService } from './services/app/marlo-layout.service';

/** Pages that show a document or list held only in memory: after a restart it is gone. */
const pagesOfSomethingOpen = /^\/(plant\/)?(tabs|tasks|off-hire)/;

/**
 * Starts the app up if there was no home page to do so. That happens when a phone runs out of memory, closes the web
 * view, and later restores it on the same page.
 */
export const startUpGuard: CanActivateFn = async (_, { url }) => {
  const router = inject(Router);
  if (router.navigated) return true;
  if (pagesOfSomethingOpen.test(url)) return router.parseUrl('/home');
  const app = inject(MarloAppService);
  const companies = inject(MarloCompanyService);
  const identity = inject(MarloIdentityService);
  const access = inject(MarloAccessService);
  const layout = inject(MarloLayoutService);
  try {
    await app.init();
    layout.toggleDarkTheme();
    await identity.init();
    await access.testDevice();
    const hasCompany = !identity.identity() || !!companies.currentCompany(); // not if a sign-in was cut off
    return (access.isSecure() && !access.accountIsLocked() && hasCompany) || router.parseUrl('/home'); // which says why
  } catch {
    return router.parseUrl('/home'); // which tries again and shows a spinner
  }
};
