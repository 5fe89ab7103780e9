import { inject, Service } from '@angular/core';
import { GuardsCheckEnd, NavigationCancel, NavigationEnd, NavigationError, Router } from '@angular/router';
import { ReportedError } from '../../infrastructure/utils/errors';
import { MarloCompanyService } from './marlo-company.service';
import { MarloIdentityService } from './marlo-identity.service';

/** Where the user was when a task started. */
export interface UserContext {
  /** Whether the same user is signed in. Check it before showing an error, and before storing the user's data. */
  readonly isSameUser: () => boolean;
  /** If the user has signed out or somebody else has signed in, throws an error that the user doesn't see. */
  readonly assertSameUser: () => void;
  /** Whether the user, the company and the page are still the same. Check it before opening or closing anything. */
  readonly isSamePage: () => boolean;
}

/**
 * Tells a task whether the user has moved on while it was waiting for a reply, a dialog or the device. Call `capture`
 * before waiting, and ask the result afterwards. A dialog checks by itself whether it is still open.
 */
@Service()
export class UserContexts {
  private readonly companies = inject(MarloCompanyService);
  private readonly identities = inject(MarloIdentityService);
  private readonly router = inject(Router);

  /** The id of the navigation that opened the current page, or is opening the next one. */
  private visit = 0;
  private lastVisit = 0;

  constructor() {
    this.router.events.subscribe(event => {
      // Before the guards have passed, the user may still decide to stay. The tabs of a document are one page.
      if (event instanceof GuardsCheckEnd && event.shouldActivate && !(isTab(event.url) && isTab(this.router.url)))
        this.visit = event.id;
      else if (event instanceof NavigationEnd) this.lastVisit = this.visit;
      else if (event instanceof NavigationCancel || event instanceof NavigationError) this.visit = this.lastVisit;
    });
  }

  capture(): UserContext {
    const [user, company, visit] = [this.user, this.company, this.visit];
    const isSameUser = () => this.user === user;
    const isSamePage = () => isSameUser() && this.company === company && this.visit === visit;
    const assertSameUser = () => {
      if (!isSameUser()) throw new ReportedError('Somebody else has signed in');
    };
    return { isSameUser, assertSameUser, isSamePage };
  }

  /**
   * Like the function `skipWhileBusy`, but a task counts as running only until the user leaves its page. Otherwise, a
   * task waiting for a slow reply would block the next page, for example one that a tapped notification has opened.
   */
  skipWhileBusy(): <T>(task: () => Promise<T>) => Promise<T | undefined> {
    let running: UserContext | undefined;
    return async task => {
      if (running?.isSamePage()) return undefined;
      const context = (running = this.capture());
      try {
        return await task();
      } finally {
        if (running === context) running = undefined;
      }
    };
  }

  private get user(): string | undefined {
    return this.identities.identity()?.account;
  }

  private get company(): string | undefined {
    return this.companies.currentCompany()?.uuid;
  }
}

function isTab(url: string): boolean {
  return url.startsWith('/tabs/');
}
