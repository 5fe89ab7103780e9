import { inject, Service } from '@angular/core';
import { NavController } from '@ionic/angular';
import { ApprovalAction } from '../../../infrastructure/enums/approvals';
import { OutboxMode, TabsMode, TransactionType } from '../../../infrastructure/enums/documents';
import { differ, withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { UserContexts } from '../../../services/account/user-context';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { StartUp } from '../../../services/app/start-up';
import { MarloOutboxService } from '../../../services/outbox/marlo-outbox.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloLoaderService, type Say } from '../../../services/overlays/marlo-loader.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloSiteService } from '../../../services/reference/marlo-site.service';
import { MarloSuppliersPickListService } from '../../../services/reference/marlo-suppliers-pick-list.service';
import { NotConfirmed } from '../../../services/relay/record-change';
import type { DocumentRecallMatchResult } from '../../purchase-orders/order/document-recall-match-result';
import type { PurchaseOrder } from '../../purchase-orders/order/purchase-order';
import { PurchaseOrderDownload } from '../../purchase-orders/order/purchase-order-download';
import { hasSeveralContracts } from '../../purchase-orders/order/purchase-order-merge';
import { PurchaseOrderStore } from '../../purchase-orders/order/purchase-order-store';
import type { Approval } from '../document/approval';
import { ApprovalRequests } from '../document/approval-requests';
import { MarloApprovalsService } from '../document/marlo-approvals.service';

/** The copy on the device after a recall: the latest version, the one downloaded just before the recall, or none. */
type Editable = 'latest' | 'prepared' | 'nothing';

const nothingToEdit: DocumentRecallMatchResult = {
  sourceDocument: null,
  localCopy: null,
  sourceDocumentWasMultiContract: false,
};

/** The back office refuses edits to an outdated version, and the user would have to enter them again. */
const getLatestFirst = html`tap <strong>Get Latest</strong> on the order before you change it.`;

const orderNotConfirmed = html`The connection was lost, so the document may or may not have been recalled. The order is now in
  the Outbox.<br /><br />Please refresh Approvals. If the document is still there, recall it again. If it has gone,
  ${getLatestFirst}`;

const asRecalled = (order: PurchaseOrder) =>
  withChanges(order, { _wasRecalled: true, _hasBeenSent: false, _wasMovedManually: false });

/** Takes documents out of the approval process. An order comes back to the device, to be changed and sent again. */
@Service()
export class DocumentRecall {
  private readonly alerts = inject(MarloAlertService);
  private readonly app = inject(MarloAppService);
  private readonly approvals = inject(MarloApprovalsService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contexts = inject(UserContexts);
  private readonly downloads = inject(PurchaseOrderDownload);
  private readonly identities = inject(MarloIdentityService);
  private readonly loader = inject(MarloLoaderService);
  private readonly modals = inject(MarloModalService);
  private readonly navigation = inject(NavController);
  private readonly orders = inject(PurchaseOrderStore);
  private readonly outbox = inject(MarloOutboxService);
  private readonly requests = inject(ApprovalRequests);
  private readonly sites = inject(MarloSiteService);
  private readonly startUp = inject(StartUp);
  private readonly suppliers = inject(MarloSuppliersPickListService);
  private readonly toasts = inject(MarloToastsService);

  /** Recalls a document and tells the user the outcome. */
  async doRecall(approval: Approval): Promise<void> {
    const context = this.contexts.capture();
    let editable: Editable | undefined;
    try {
      editable = await this.approvals.whileBusy(approval, () => this.recall(approval));
    } catch (error) {
      if (context.isSameUser()) this.toasts.reportError(error);
    }
    if (editable && context.isSameUser()) await this.tellRecalled(approval, editable, context.isSamePage());
  }

  /** Returns undefined if the user cancels. */
  private async recall(approval: Approval): Promise<Editable | undefined> {
    if (this.isForDevice(approval) && !(await this.mayReplaceOrder(approval))) return undefined;
    const { match, editable } = await this.loader.during('Recalling Document...', async say => {
      const match = await this.performRecallAction(approval, say);
      return {
        match,
        editable: match.sourceDocumentWasMultiContract ? undefined : await this.continueRecall(approval, match),
      };
    });
    if (editable || !(await this.confirmDesktopOnly())) return editable;
    return this.loader.during('Updating Server...', () => this.continueRecall(approval, match));
  }

  private isForDevice({ transactionType }: Approval): boolean {
    return transactionType === TransactionType.purchaseOrder && this.identities.mayUse('purchaseOrders');
  }

  /** Asks before the recall replaces an unsent copy of the order in the outbox, which may have been edited. */
  private async mayReplaceOrder(approval: Approval): Promise<boolean> {
    this.companyOf(approval);
    const order = await this.orders.getOneByPONumber(approval.documentNumber);
    if (!order || order._hasBeenSent) return true;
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

  /** Downloads the order before it is recalled, so that a failure here leaves the approval process unchanged. */
  private async performRecallAction(approval: Approval, say: Say): Promise<DocumentRecallMatchResult> {
    if (!this.isForDevice(approval)) return nothingToEdit;

    const company = this.companyOf(approval);
    // Downloads stop without telling the user when another company becomes current.
    const checkCompany = () => void this.companyOf(approval);
    await this.suppliers.getFromServer().finally(checkCompany);
    const fromServer = await this.downloads.fetchOne(approval.sourceDocumentID, company).finally(checkCompany);
    say('Analysing Server response...');
    say('Checking for existing record...');
    const match = await this.downloads.matchServerResponseToExistingRecord(fromServer);
    if (!match.localCopy && hasSeveralContracts(fromServer))
      return { ...nothingToEdit, sourceDocumentWasMultiContract: true };

    say('Matching external references...');
    const order = await this.downloads.merge(match.sourceDocument!, fromServer).finally(checkCompany);
    return { ...match, sourceDocument: await this.withSite(order) };
  }

  /** Throws unless the document's company is the current one, for which recalled orders are stored. */
  private companyOf({ companyUuid }: Approval): Company {
    const company = this.companies.requireCurrentCompany();
    if (company.uuid === companyUuid) return company;
    throw new UserFacingError(
      'Another Company',
      'This document belongs to another company. Please go back to that one first.',
    );
  }

  private async withSite(order: PurchaseOrder): Promise<PurchaseOrder> {
    const site = await this.sites.getOneByReference(order.siteReference);
    return withChanges(order, { siteId: site?.uuid ?? null });
  }

  private async continueRecall(
    approval: Approval,
    { sourceDocument, localCopy, sourceDocumentWasMultiContract }: DocumentRecallMatchResult,
  ): Promise<Editable> {
    const order = sourceDocumentWasMultiContract ? null : sourceDocument;
    const { isSameUser } = this.contexts.capture();
    const isDone = order ? () => this.hasBeenRecalled(order, approval) : undefined;
    // Stored before the recall is sent, since the app may be closed before the reply arrives.
    const stored = order && (await this.orders.reread(await this.orders.saveOne(asRecalled(order))));
    try {
      await this.requests.performAction(approval, ApprovalAction.recall, '', isDone);
    } catch (error) {
      if (order && isSameUser()) await this.handleFailedRecall(order, localCopy, error);
      throw error;
    }
    const editable = stored ? await this.updateRecalled(stored) : 'nothing';
    // The device can't edit an order for several contracts, so its copy moves to Sent Items.
    if (!order && sourceDocument) await this.orders.saveOne(sourceDocument);
    await this.approvals.forget(approval);
    return editable;
  }

  /** A recalled order has a new version and no longer waits for approval. An edited one still does. */
  private async hasBeenRecalled({ serverId, rowVersion }: PurchaseOrder, approval: Approval): Promise<boolean> {
    const company = this.requests.companyOf(approval);
    const latest = await this.downloads.fetchOne(serverId, company, { suppressErrors: true });
    return Number(latest.rowVersion) !== rowVersion && !(await this.requests.findWaiting(approval));
  }

  /** Restores the order as it was on the device, unless it may have been recalled all the same. */
  private async handleFailedRecall(
    order: PurchaseOrder,
    localCopy: PurchaseOrder | null,
    error: unknown,
  ): Promise<void> {
    if (error instanceof NotConfirmed) throw new UserFacingError('Recall Not Confirmed', orderNotConfirmed);
    if (localCopy) await this.orders.saveOne(localCopy);
    else await this.orders.deleteAll([order.uuid]);
  }

  /**
   * The order has left the approval process, so its copy stays on the device even if the rest fails, or if the user has
   * edited it meanwhile.
   */
  private async updateRecalled(order: PurchaseOrder): Promise<Editable> {
    try {
      if (differ(await this.orders.reread(order), order)) return 'prepared';
      const latest = await this.downloads.refreshValuesFromServer(order, true);
      await this.orders.saveOne(await this.withSite(latest));
      return 'latest';
    } catch {
      return 'prepared'; // `tellRecalled` warns about it
    }
  }

  private async tellRecalled(approval: Approval, editable: Editable, isSamePage: boolean): Promise<void> {
    if (isSamePage) await this.modals.dismissAll();
    if (editable === 'prepared') await this.toasts.close(); // the message below says the same
    const header = 'Recall Successful';
    const recalled = ['Document', approval.documentNumber, 'recalled successfully.'].filter(Boolean).join(' ');
    if (editable === 'nothing') return this.alerts.tell(header, recalled);
    const warning =
      editable === 'prepared' ? html`<br /><br />Its latest version could not be fetched: ${getLatestFirst}` : '';
    const message = (outbox: string) =>
      html`${recalled}${warning}<br /><br /><strong>You can find it in the ${outbox}.</strong>`;

    const company = this.requests.companyOf(approval);
    if (!isSamePage) return this.alerts.tell(header, message(`Outbox of ${company.name}`));
    if (await this.alerts.ask(header, message('Outbox'), 'Go There...', undefined, 'Close')) {
      await this.openOutbox(company);
    }
  }

  private async openOutbox(company: Company): Promise<void> {
    await this.navigation.navigateRoot('/home');
    await this.startUp.whenReady();
    // The home page has loaded the company in the settings. The order can belong to another one that a notification had
    // switched to.
    this.companies.setCurrentCompanyById(company.id);
    await this.identities.findEmployee();
    this.outbox.mode.set(OutboxMode.outbox);
    this.outbox.tabsMode.set(TabsMode.all);
    await this.navigation.navigateForward('/outbox');
  }
}
