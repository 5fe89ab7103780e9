import { inject, Service } from '@angular/core';
import type { ApprovalAction } from '../../../infrastructure/enums/approvals';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import type { Approval } from './approval';

/** Asks the back office about a document in the document's own company: a notification can make another one current. */
@Service()
export class ApprovalRequests {
  private readonly companies = inject(MarloCompanyService);
  private readonly relay = inject(MarloRelayService);

  /** Gives the reply's fields. Rejects when it fails or is refused; the user has been told. */
  async send<T extends object>(approval: Approval, endpoint: Endpoint, fields: object): Promise<Partial<T>> {
    const company = this.companies.companies().find(({ uuid }) => uuid === approval.companyUuid);
    if (!company) throw new Error('The company of this document is no longer on this device');
    return this.relay.perform<T>(endpoint, { companyId: company.id, ...fields });
  }

  async performAction(approval: Approval, approvalAction: ApprovalAction, note = ''): Promise<void> {
    const { approveListID, approveListRowVersion } = approval;
    const action = { approveListID, approveListRowVersion, approvalAction, approvalNote: note || null };
    await this.send(approval, Endpoint.performApprovalAction, { approvalActions: [action] });
  }
}
