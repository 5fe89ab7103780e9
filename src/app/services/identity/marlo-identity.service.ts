import { Service, type Signal, signal } from '@angular/core';
import type { Employee } from '../../infrastructure/classes/employee';
import type { Identity } from '../../infrastructure/classes/identity';

/** The signed-in user, and what the user may do. */
@Service()
export class MarloIdentityService {
  readonly identity: Signal<Identity | null> = signal(null);
  readonly accessTokenIsValid: Signal<boolean> = signal(false);
  /** The user's own record among the current company's employees. */
  readonly userEmployeeRecord: Signal<Employee | null> = signal(null);

  readonly userHasGlobalPurchaseOrderAccess: Signal<boolean> = signal(false);
  readonly userHasGlobalDeliveriesAccess: Signal<boolean> = signal(false);
  readonly userHasGlobalTimeSheetAccess: Signal<boolean> = signal(false);
  readonly userHasGlobalContractEnquiryAccess: Signal<boolean> = signal(false);
  readonly userHasGlobalApprovalsAccess: Signal<boolean> = signal(false);
  readonly userHasGlobalDiaryAccess: Signal<boolean> = signal(false);
  readonly userHasGlobalOpportunityAccess: Signal<boolean> = signal(false);
  readonly userHasGlobalTasksAccess: Signal<boolean> = signal(false);

  readonly userHasCompanyContractEnquiryAccess: Signal<boolean> = signal(false);
  readonly userHasCompanyPurchaseOrderAccess: Signal<boolean> = signal(false);
  readonly userHasCompanyDiaryAccess: Signal<boolean> = signal(false);
  readonly userHasCompanyOpportunityAccess: Signal<boolean> = signal(false);
  readonly userHasCompanyTasksAccess: Signal<boolean> = signal(false);
  readonly userHasCompanyTimeSheetAccess: Signal<boolean> = signal(false);

  readonly timeSheetsAvailable: Signal<boolean> = signal(false);
  readonly purchaseOrdersAvailable: Signal<boolean> = signal(false);
  readonly approvalsAvailable: Signal<boolean> = signal(false);

  /** Loads the identity and the companies, and works out every right from them. */
  init(): Promise<void> {
    throw new Error('Not built yet');
  }

  save(identity: Identity): Promise<void> {
    throw new Error(`Not built yet: ${identity.userId}`);
  }

  /**
   * Changes the current identity and stores it, unless another one than that of `accessToken` is current by now:
   * for answers that arrive late.
   */
  editIfStill(accessToken: string, change: (draft: Identity) => void): Promise<boolean> {
    throw new Error(`Not built yet: ${accessToken.length} ${change.length}`);
  }

  /** Applies a who-am-I reply to the stored identity; false when there is none or the reply lacks the user's settings. */
  updateWhoAmIDetails(reply: unknown): Promise<boolean> {
    throw new Error(`Not built yet: ${typeof reply}`);
  }
}
