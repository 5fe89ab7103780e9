import { inject, Service } from '@angular/core';
import { ApprovalAction } from '../../../infrastructure/enums/approvals';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import { html } from '../../../infrastructure/utils/html';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import type { RequestedList } from '../../../services/relay/downloaded-list';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { changeRecord, type ChangeState, type VerifiableChange } from '../../../services/relay/record-change';
import { Refusal } from '../../../services/relay/relay-failure';
import type { Approval } from './approval';
import { timesDecided } from './approval-chain';

export const approvalList: RequestedList = {
  name: 'Approvals',
  endpoint: Endpoint.getApprovals,
  member: 'approvals',
  nested: [{ member: 'approvalUsers' }],
};

/** A phone can send a request twice by itself. The first one may then succeed, and the second one is refused. */
const refreshAfterRefusal = html`Please refresh Approvals and look at the document again: it may have changed, or your
  request may have succeeded all the same.`;

export function noLongerWaiting(): UserFacingError {
  return new UserFacingError('No Longer Waiting', 'This document has left your list. Please refresh Approvals.');
}

/**
 * Requests about a document, in its own company: a notification can make another one current. All reject with an error
 * that the caller must show.
 */
@Service()
export class ApprovalRequests {
  private readonly companies = inject(MarloCompanyService);
  private readonly downloads = inject(MarloDownloadService);
  private readonly identities = inject(MarloIdentityService);
  private readonly relay = inject(MarloRelayService);

  /** By the `uuid` of the document. */
  private readonly changeStates = new Map<string, ChangeState<boolean>>();
  /** The version on which the user last acted, by the `uuid` of the document. */
  private readonly versionsActedOn = new Map<string, number>();

  companyOf({ companyUuid }: Approval): Company {
    const company = this.companies.companies().find(({ uuid }) => uuid === companyUuid);
    if (!company) throw new Error('The company of this document is no longer on this device');
    return company;
  }

  /** Returns the fields of the reply. */
  async send<T extends object>(approval: Approval, endpoint: Endpoint, fields: object): Promise<Partial<T>> {
    return this.relay.perform<T>(endpoint, { companyId: this.companyOf(approval).id, ...fields });
  }

  /**
   * Pass `isDone` if it can tell whether the back office has performed the action even though it refused the request:
   * the phone may have sent it twice. It rejects if that can't be determined.
   */
  async performAction(
    approval: Approval,
    approvalAction: ApprovalAction,
    note = '',
    isDone?: () => Promise<boolean>,
  ): Promise<void> {
    const { uuid, approveListID, approveListRowVersion } = approval;
    const request = { approveListID, approveListRowVersion, approvalAction, approvalNote: note || null };
    const change: VerifiableChange<boolean> = {
      request,
      send: async () => !!(await this.send(approval, Endpoint.performApprovalAction, { approvalActions: [request] })),
      lookUp: isDone ?? (() => this.hasDecided(approval, approvalAction)),
      isAppliedTo: done => done,
      isRefusalFinal: !isDone,
    };
    const state = this.changeStates.get(uuid) ?? {};
    this.changeStates.set(uuid, state);
    try {
      await this.downloads.invalidateAfter([Endpoint.getApprovals], () => changeRecord(change, state));
    } catch (error) {
      if (isDone || !(error instanceof Refusal)) throw error;
      throw new Refusal(error.title, html`${error.details}<br /><br />${refreshAfterRefusal}`);
    }
    this.versionsActedOn.set(uuid, approveListRowVersion);
  }

  /** Fetches the document from the back office. Undefined if it no longer waits for approval. */
  async findWaiting(approval: Approval): Promise<Approval | undefined> {
    const options = { company: this.companyOf(approval), isQuiet: true };
    const waiting = await this.downloads.request<Approval>(approvalList, options);
    return waiting.find(({ approveListID }) => approveListID === approval.approveListID);
  }

  private async hasDecided(approval: Approval, action: ApprovalAction): Promise<boolean> {
    const waiting = await this.findWaiting(approval);
    if (action === ApprovalAction.complete) return !waiting;
    // Decisions are only known for documents on the list.
    if (!waiting) throw noLongerWaiting();
    // The back office accepts no second decision on the same version, so the list shows the user's first one.
    if (this.versionsActedOn.get(approval.uuid) === approval.approveListRowVersion) return false;
    const userId = this.identities.identity()?.brimleyUserId;
    return timesDecided(action, waiting, userId) > timesDecided(action, approval, userId);
  }
}
