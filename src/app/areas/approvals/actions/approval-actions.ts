import { inject, Service } from '@angular/core';
import type { ActionPickerAction, ActionPickerActionGroup } from '../../../components/mlo-action-picker/action-picker';
import { ApprovalAction } from '../../../infrastructure/enums/approvals';
import { TransactionType } from '../../../infrastructure/enums/documents';
import { TransactionTypes } from '../../../infrastructure/utils/document-types';
import { type Html, html, linesAsHtml } from '../../../infrastructure/utils/html';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { Approval } from '../document/approval';
import { hasRejections, isInChain, outstandingApprovers } from '../document/approval-chain';
import { ApprovalRequests } from '../document/approval-requests';
import { MarloApprovalsService } from '../document/marlo-approvals.service';
import { DocumentRecall } from '../recall/document-recall';
import { actionProperties } from './approval-action-properties';
import { OrderEmail } from './order-email';

const notRight = "Something's Not Right";

/** What the user can do with a document that waits for approval. */
@Service()
export class ApprovalActions {
  private readonly alerts = inject(MarloAlertService);
  private readonly app = inject(MarloAppService);
  private readonly approvals = inject(MarloApprovalsService);
  private readonly companies = inject(MarloCompanyService);
  private readonly identities = inject(MarloIdentityService);
  private readonly modals = inject(MarloModalService);
  private readonly orderEmail = inject(OrderEmail);
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly recall = inject(DocumentRecall);
  private readonly requests = inject(ApprovalRequests);
  private readonly toasts = inject(MarloToastsService);

  /**
   * The `uuid`s of documents about which a question is open. These don't count as busy: that would disable their rows,
   * and the focus could not return to them.
   */
  private readonly openQuestions = new Set<string>();

  /** Notes of failed actions, offered again on the next try. Keyed by document and action. */
  private readonly unsentNotes = new Map<string, string>();

  /** For the action picker, opened from the list or from the document's preview. */
  async createActionGroupsForApproval(approval: Approval, fromPreview = false): Promise<ActionPickerActionGroup[]> {
    const toDetails = fromPreview ? [] : [await this.detailsAction(approval)];
    return [{ actions: [...toDetails, ...this.documentActions(approval)] }, this.createApprovalActionGroup(approval)];
  }

  private async detailsAction(approval: Approval): Promise<ActionPickerAction> {
    const isStored = await this.approvals.hasDetails(approval);
    return {
      text: isStored ? 'View Details' : 'Download Details',
      icon: isStored ? ['far', 'list-alt'] : ['fas', 'download'],
      iconColor: 'secondary',
      handler: () => void (isStored ? this.approvals.open(approval) : this.approvals.downloadAndOpen(approval)),
    };
  }

  private documentActions(approval: Approval): ActionPickerAction[] {
    const attachments: ActionPickerAction = {
      text: 'Attachment List',
      icon: ['fas', 'paperclip'],
      iconColor: 'secondary',
      handler: () => void this.modals.dismissAll().then(() => this.approvals.openAttachmentPage(approval)),
    };
    const chain: ActionPickerAction = {
      text: 'Approval Chain',
      icon: ['fas', 'tasks'],
      iconColor: 'secondary',
      ...(hasRejections(approval) && { endIcon: 'warning', endIconColor: 'danger' }),
      handler: () => void this.approvals.openHistory(approval),
    };
    return this.companies.serverSupports('approvalFiles') ? [attachments, chain] : [chain];
  }

  /** Every action asks for confirmation; with `leavesPreview`, confirming it closes the preview. */
  createApprovalActionGroup(approval: Approval, leavesPreview = false): ActionPickerActionGroup {
    const action = (text: string, code: ApprovalAction, icon: readonly [string, string]): ActionPickerAction => ({
      text,
      icon,
      iconColor: actionProperties[code].color,
      handler: () => void this.confirmAction(code, approval, leavesPreview),
    });
    const isOpenOrder = approval.transactionType === TransactionType.purchaseOrder && !hasRejections(approval);
    const actions = [
      action('Approve', ApprovalAction.approve, ['far', 'thumbs-up']),
      ...(this.companies.serverSupports('approvalsWithFinal')
        ? [action('Final Approve', ApprovalAction.finalApprove, ['fas', 'thumbs-up'])]
        : []),
      action('Reject', ApprovalAction.reject, ['far', 'thumbs-down']),
      action('Recall', ApprovalAction.recall, ['fas', 'reply']),
      ...(isOpenOrder
        ? [
            action('Send Email', ApprovalAction.email, ['fas', 'paper-plane']),
            action('Complete', ApprovalAction.complete, ['far', 'check-circle']),
          ]
        : []),
    ];
    return { actions, addDivider: true };
  }

  /** Performs an action once the user has confirmed it. Notification buttons call this too. */
  async confirmAction(action: ApprovalAction, approval: Approval, leavesPreview = false): Promise<void> {
    const { name, color } = actionProperties[action];
    const { uuid, transactionType, documentNumber } = approval;
    if (this.approvals.isBusy(approval)) {
      await this.plainToasts.show('Please wait: something is still going on with this document', { color: 'warning' });
      return;
    }
    if (action === ApprovalAction.email && !(await this.mayBeEmailed(approval))) return;
    if (this.openQuestions.has(uuid)) return; // a double tap
    this.openQuestions.add(uuid);
    const agrees = await this.alerts
      .ask(
        ['Confirm Action', `${TransactionTypes.getShortDescription(transactionType)}: ${documentNumber}`],
        html`Are you sure you want to <strong class="ion-color ion-color-${color}">${name}</strong> this
          document?${this.consequenceOf(action, approval)}`,
        name,
        color,
      )
      .finally(() => this.openQuestions.delete(uuid));
    if (!agrees || !this.mayDecide(action, approval)) return;
    if (leavesPreview) await this.modals.dismissAll();
    await this.doAction(action, approval);
  }

  private async mayBeEmailed(approval: Approval): Promise<boolean> {
    const names = outstandingApprovers(approval).map(user => `• ${user.approvalChainUserName || '(unknown name)'}`);
    if (!names.length) return true;
    await this.alerts.tell(
      notRight,
      html`This order cannot be emailed as it has outstanding actions from:<br /><br />${linesAsHtml(names.join('\n'))}`,
    );
    return false;
  }

  private consequenceOf(action: ApprovalAction, { transactionType }: Approval): Html {
    const isOrder = transactionType === TransactionType.purchaseOrder;
    if (action === ApprovalAction.recall) {
      const place =
        isOrder && this.identities.mayUse('purchaseOrders')
          ? this.app.deviceDescription
          : html`<em>Brimley (desktop)</em>`;
      return html`<br /><br />This will <strong>Remove</strong> this document from the Approvals Process, and make it
        available for edit on ${place}.`;
    }
    if (action !== ApprovalAction.complete) return html``;
    const warning = html`<br /><br /><strong
        >You should only do this once all other actions have been completed (emails sent, etc).</strong
      >`;
    return html`<br /><br />This will <strong>Remove</strong> this document from the Approvals
      Process.${isOrder ? warning : ''}`;
  }

  /** Only users in the approval chain may approve or reject. */
  private mayDecide(action: ApprovalAction, approval: Approval): boolean {
    const { approve, finalApprove, reject } = ApprovalAction;
    const isDecision = ([approve, finalApprove, reject] as ApprovalAction[]).includes(action);
    if (!isDecision || isInChain(approval, this.identities.identity()?.brimleyUserId)) return true;
    const verb = action === reject ? 'Reject' : 'Approve';
    this.toasts.error(
      notRight,
      `It doesn't look like you can ${verb} this document, as you're not in the Approval Chain.`,
    );
    return false;
  }

  private async doAction(action: ApprovalAction, approval: Approval): Promise<void> {
    switch (action) {
      case ApprovalAction.approve:
      case ApprovalAction.finalApprove:
        return this.doApprove(action, approval);
      case ApprovalAction.reject:
        return this.doReject(approval);
      case ApprovalAction.complete:
        return this.makeApprovalRequest(approval, action);
      case ApprovalAction.recall:
        return this.recall.doRecall(approval);
      case ApprovalAction.email:
        return this.orderEmail.doEmail(approval);
    }
  }

  private async doApprove(action: ApprovalAction, approval: Approval): Promise<void> {
    const note = await this.alerts.askForText(
      `${actionProperties[action].description} Note`,
      'Would you like to add any comments?',
      'Confirm',
      { placeholder: '(optional)', value: this.unsentNotes.get(noteKey(approval, action)) },
    );
    if (note !== undefined) await this.makeApprovalRequest(approval, action, note);
  }

  private async doReject(approval: Approval): Promise<void> {
    const note = await this.alerts.askForText(
      'Rejection Note',
      'Please enter a reason for your rejection',
      'Reject',
      { placeholder: 'Enter reason...', value: this.unsentNotes.get(noteKey(approval, ApprovalAction.reject)) },
      'danger',
    );
    if (note === undefined) return;
    if (stringIsNullOrEmpty(note))
      this.toasts.error(notRight, 'A Rejection Note is required when rejecting a document');
    else await this.makeApprovalRequest(approval, ApprovalAction.reject, note);
  }

  /** The list shows the document's new status after the next download. */
  private async makeApprovalRequest(approval: Approval, action: ApprovalAction, note = ''): Promise<void> {
    this.unsentNotes.set(noteKey(approval, action), note);
    try {
      await this.approvals.whileBusy(approval, () => this.requests.performAction(approval, action, note));
    } catch (error) {
      this.toasts.reportError(error);
      return;
    }
    this.unsentNotes.delete(noteKey(approval, action));
    this.toasts.success('Document Actioned', `Your ${actionProperties[action].description} was processed successfully`);
  }
}

const noteKey = ({ uuid }: Approval, action: ApprovalAction) => `${uuid} ${action}`;
