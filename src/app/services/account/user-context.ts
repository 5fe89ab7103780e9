import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { MarloCompanyService } from './marlo-company.service';
import { MarloIdentityService } from './marlo-identity.service';

/** Where the user was when a task started. */
export interface UserContext {
  /** The same user is signed in and the same company is current. Ask before storing anything. */
  isSameAccount(): boolean;
  /** The user is also still on the same visit to the same page. Ask before opening or closing anything. */
  isSamePage(): boolean;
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

  capture(): UserContext {
    const [account, page] = [this.account(), this.page()];
    const isSameAccount = () => this.account() === account;
    return { isSameAccount, isSamePage: () => isSameAccount() && this.page() === page };
  }

  private account(): string {
    return `${this.identities.identity()?.accessToken} ${this.companies.currentCompany()?.uuid}`;
  }

  /** The tabs of a document are one page. */
  private page(): string {
    const visit = this.router.lastSuccessfulNavigation();
    return this.router.url.startsWith('/tabs/') ? '/tabs' : `${this.router.url} ${visit?.id}`;
  }
}
