import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { html } from '../../../infrastructure/utils/html';
import { emailAddressIsValid, stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { LostReply } from '../../../services/relay/relay-failure';
import type { Approval } from '../document/approval';
import { ApprovalRequests } from '../document/approval-requests';
import { MarloApprovalsService } from '../document/marlo-approvals.service';

/** The app has no way to find out whether an e-mail has been sent. */
const notConfirmed = new UserFacingError(
  'Email Not Confirmed',
  'The connection was lost, so the email may or may not have been sent. Please look in Brimley before you send it again.',
);

/** Has the back office e-mail an approved order to its supplier. */
@Service()
export class OrderEmail {
  private readonly alerts = inject(MarloAlertService);
  private readonly approvals = inject(MarloApprovalsService);
  private readonly requests = inject(ApprovalRequests);
  private readonly toasts = inject(MarloToastsService);

  /** Addresses entered for orders that have not been e-mailed yet, by the approval's `uuid`. */
  private readonly typed = new Map<string, string>();

  async doEmail(approval: Approval): Promise<void> {
    const emailAddress = await this.alerts.askForText(
      'Email Purchase Order',
      html`<em>Brimley</em> will attempt to send this Purchase Order to the email address below.<br /><br />You may
        change this now if needed.`,
      'Confirm...',
      {
        type: 'email',
        value: this.typed.get(approval.uuid) || approval.purchaseOrderEmailAddress,
        placeholder: 'Enter a valid email address...',
      },
    );
    if (emailAddress === undefined) return;
    this.typed.set(approval.uuid, emailAddress);
    const shown = html`<strong class="fixed-width-text">${emailAddress}</strong>`;
    if (stringIsNullOrEmpty(emailAddress)) {
      this.toasts.error('Address Required', 'A valid email address is required to email a Purchase Order');
    } else if (!emailAddressIsValid(emailAddress)) {
      this.toasts.error('Invalid Address', html`${shown} is not a valid email address`);
    } else if (
      await this.alerts.ask(
        'Confirm Address',
        html`Are you sure you want to send this Purchase Order to ${shown}?`,
        'Send',
      )
    ) {
      await this.send(approval, emailAddress);
    }
  }

  private async send(approval: Approval, emailAddress: string): Promise<void> {
    const fields = { emailAddress, purchaseOrderNumber: approval.documentNumber };
    try {
      await this.approvals.whileBusy(approval, () => this.requests.send(approval, Endpoint.emailPurchaseOrder, fields));
    } catch (error) {
      this.toasts.reportError(error instanceof LostReply ? notConfirmed : error);
      return;
    }
    this.typed.delete(approval.uuid);
    this.toasts.success('Request Processed', 'Brimley processed the request successfully');
  }
}
