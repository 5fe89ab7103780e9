import { inject, Service } from '@angular/core';
import type { ApprovalAction } from '../../../infrastructure/enums/approvals';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { UserFacingError } from '../../../infrastructure/utils/told-error';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { changeRecord, type OpenRecord, type RecordChange } from '../../../services/relay/record-change';
import type { Approval } from './approval';
import { timesDecided } from './approval-chain';

export const approvalList = { name: 'Approvals', endpoint: Endpoint.getApprovals, member: 'approvals' };

/**
 * Asks the back office about a document in the document's own company: a notification can make another one current. All reject
 * with what the user is yet to be told.
 */
@Service()
export class ApprovalRequests {
  private readonly companies = inject(MarloCompanyService);
  private readonly downloads = inject(MarloDownloadService);
  private readonly identities = inject(MarloIdentityService);
  private readonly relay = inject(MarloRelayService);

  /** The documents that the user has done something with, by their `uuid`. */
  private readonly opened = new Map<string, OpenRecord<boolean>>();

  companyOf({ companyUuid }: Approval): Company {
    const company = this.companies.companies().find(({ uuid }) => uuid === companyUuid);
    if (!company) throw new Error('The company of this document is no longer on this device');
    return company;
  }

  /** Gives the reply's fields. */
  async send<T extends object>(approval: Approval, endpoint: Endpoint, fields: object): Promise<Partial<T>> {
    return this.relay.perform<T>(endpoint, { companyId: this.companyOf(approval).id, ...fields });
  }

  /** `isDone` says whether the back office has done it, and rejects when nobody knows. */
  async performAction(
    approval: Approval,
    approvalAction: ApprovalAction,
    note = '',
    isDone = () => this.hasDecided(approval, approvalAction),
  ): Promise<void> {
    const { uuid, approveListID, approveListRowVersion } = approval;
    const request = { approveListID, approveListRowVersion, approvalAction, approvalNote: note || null };
    const change: RecordChange<boolean> = {
      request,
      send: async () => !!(await this.send(approval, Endpoint.performApprovalAction, { approvalActions: [request] })),
      lookUp: isDone,
      isMadeIn: done => done,
    };
    const open = this.opened.get(uuid) ?? {};
    this.opened.set(uuid, open);
    await changeRecord(() => change, open);
  }

  /** The document as the back office has it now, if it still waits for anybody. */
  async findWaiting(approval: Approval): Promise<Approval | undefined> {
    const options = { company: this.companyOf(approval), isQuiet: true };
    const waiting = await this.downloads.request<Approval>(approvalList, options);
    return waiting.find(({ approveListID }) => approveListID === approval.approveListID);
  }

  private async hasDecided(approval: Approval, action: ApprovalAction): Promise<boolean> {
    const waiting = await this.findWaiting(approval);
    if (!waiting) throw new UserFacingError('No Longer Waiting', 'Please refresh Approvals.'); // nothing says who has done what
    const userId = this.identities.identity()?.brimleyUserId;
    return timesDecided(action, waiting, userId) > timesDecided(action, approval, userId);
  }
}
