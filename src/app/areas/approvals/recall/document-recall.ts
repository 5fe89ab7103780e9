import { inject, Service } from '@angular/core';
import { html } from '../../../infrastructure/utils/html';
import { UserContexts } from '../../../services/account/user-context';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { Approval } from '../document/approval';
import { ApprovalRequests } from '../document/approval-requests';
import { MarloApprovalsService } from '../document/marlo-approvals.service';
import { OutboxNavigator } from './outbox-navigator';
import { type EditableVersion, getLatestFirst, RecallRequests } from './recall-requests';

/** Recalls documents from the approval process: asks the user before, and tells the outcome afterwards. */
@Service()
export class DocumentRecall {
  private readonly alerts = inject(MarloAlertService);
  private readonly app = inject(MarloAppService);
  private readonly approvals = inject(MarloApprovalsService);
  private readonly contexts = inject(UserContexts);
  private readonly loader = inject(MarloLoaderService);
  private readonly modals = inject(MarloModalService);
  private readonly outbox = inject(OutboxNavigator);
  private readonly recalls = inject(RecallRequests);
  private readonly requests = inject(ApprovalRequests);
  private readonly toasts = inject(MarloToastsService);

  /** Recalls a document and tells the user the outcome. */
  async doRecall(approval: Approval): Promise<void> {
    const context = this.contexts.capture();
    let editable: EditableVersion | undefined;
    try {
      editable = await this.approvals.whileBusy(approval, () => this.recall(approval));
    } catch (error) {
      if (context.isSameUser()) this.toasts.reportError(error);
    }
    if (editable && context.isSameUser()) await this.tellRecalled(approval, editable, context.isSamePage());
  }

  /** Returns undefined if the user cancels. */
  private async recall(approval: Approval): Promise<EditableVersion | undefined> {
    if ((await this.recalls.replacesUnsentOrder(approval)) && !(await this.confirmReplacement())) return undefined;
    const result = await this.loader.during('Recalling Document...', say =>
      this.recalls.performRecallAction(approval, say),
    );
    if (typeof result === 'string') return result; // recalled; otherwise, it is an order for several contracts
    if (!(await this.confirmDesktopOnly())) return undefined;
    return this.loader.during('Updating Server...', () => this.recalls.continueRecall(approval, result));
  }

  private confirmReplacement(): Promise<boolean> {
    return this.alerts.ask(
      'Already in the Outbox',
      html`This order is in the Outbox as well. Recalling it brings it back as it is in <em>Brimley</em>.<br /><br /><strong
          >Any edits you have made but not yet sent back to Brimley will be lost.</strong
        >`,
      'Continue...',
    );
  }

  private confirmDesktopOnly(): Promise<boolean> {
    return this.alerts.ask(
      'Multi-Contract Document',
      html`Multi-Contract Purchase Orders cannot be edited in
        <em>Brimley for ${this.app.devicePlatformDescription}</em>. If you continue, this document will be made available
        for edit on <em>Brimley (desktop)</em>.<br /><br /><strong>Continue?</strong>`,
      'Continue...',
    );
  }

  private async tellRecalled(approval: Approval, editable: EditableVersion, isSamePage: boolean): Promise<void> {
    if (isSamePage) await this.modals.dismissAll();
    if (editable === 'outdated') await this.toasts.close(); // the message below says the same
    const header = 'Recall Successful';
    const recalled = ['Document', approval.documentNumber, 'recalled successfully.'].filter(Boolean).join(' ');
    if (editable === 'none') return this.alerts.tell(header, recalled);
    const warning =
      editable === 'outdated' ? html`<br /><br />Its latest version could not be fetched: ${getLatestFirst}` : '';
    const message = (outbox: string) =>
      html`${recalled}${warning}<br /><br /><strong>You can find it in the ${outbox}.</strong>`;

    const company = this.requests.companyOf(approval);
    if (!isSamePage) return this.alerts.tell(header, message(`Outbox of ${company.name}`));
    if (await this.alerts.ask(header, message('Outbox'), 'Go There...', undefined, 'Close')) {
      await this.outbox.open(company);
    }
  }
}
