import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { MarloAccessService } from './services/account/marlo-access.service';
import { MarloCompanyService } from './services/account/marlo-company.service';
import { MarloIdentityService } from './services/account/marlo-identity.service';
import { StartUp } from './services/app/start-up';

/** Pages that show a document or list held only in memory: after a restart it is gone. */
const pagesOfSomethingOpen = /^\/(plant\/)?(tabs|tasks|off-hire)/;

/**
 * Waits for the start-up if the app is opened on another page than home. That happens when a phone runs out of memory,
 * closes the web view, and later restores it on the same page.
 */
export const waitForStartUp: CanActivateFn = async (_, { url }) => {
  const router = inject(Router);
  if (router.navigated) return true;
  if (pagesOfSomethingOpen.test(url)) return router.parseUrl('/home');
  const access = inject(MarloAccessService);
  const companies = inject(MarloCompanyService);
  const identity = inject(MarloIdentityService);
  const startUp = inject(StartUp);
  if (startUp.state() === 'starting') await startUp.run(); // joins the run that `AppComponent` has started
  const lacksCompany = !!identity.identity() && !companies.currentCompany(); // after an interrupted sign-in
  const canOpenPage = startUp.state() === 'ready' && access.isOpen() && !lacksCompany;
  return canOpenPage || router.parseUrl('/home'); // the home page tells the user what is wrong
};

/** Starts up again whenever the user returns to the home page. */
export const startUpAgain: CanActivateFn = () => {
  if (inject(Router).navigated) void inject(StartUp).run();
  return true;
};
