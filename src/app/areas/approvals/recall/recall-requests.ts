import { inject, Service } from '@angular/core';
import { ApprovalAction } from '../../../infrastructure/enums/approvals';
import { TransactionType } from '../../../infrastructure/enums/documents';
import { differ, withChanges } from '../../../infrastructure/utils/changes';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import { html } from '../../../infrastructure/utils/html';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { UserContexts } from '../../../services/account/user-context';
import type { Say } from '../../../services/overlays/marlo-loader.service';
import { MarloSiteService } from '../../../services/reference/marlo-site.service';
import { MarloSuppliersPickListService } from '../../../services/reference/marlo-suppliers-pick-list.service';
import { NotConfirmed } from '../../../services/relay/record-change';
import { PurchaseOrder } from '../../purchase-orders/order/purchase-order';
import { PurchaseOrderDownload } from '../../purchase-orders/order/purchase-order-download';
import type { PurchaseOrderFromServer } from '../../purchase-orders/order/purchase-order-from-server';
import { hasSeveralContracts } from '../../purchase-orders/order/purchase-order-merge';
import { PurchaseOrderStore } from '../../purchase-orders/order/purchase-order-store';
import type { Approval } from '../document/approval';
import { ApprovalRequests } from '../document/approval-requests';
import { MarloApprovalsService } from '../document/marlo-approvals.service';

/** An order that can be edited on this device once it has been recalled. */
interface EditableOrder {
  readonly isMultiContract: false;
  /** The order with the back office's values, not stored yet. */
  readonly sourceDocument: PurchaseOrder;
  /** The order as it was on the device before the recall. */
  readonly localCopy: PurchaseOrder | null;
}

/** An order for several contracts. It can only be edited on the desktop. */
interface MultiContractOrder {
  readonly isMultiContract: true;
  /** The device's copy, updated from the back office but not stored yet. Null if the device has none. */
  readonly sourceDocument: PurchaseOrder | null;
}

export type DocumentRecallMatchResult = EditableOrder | MultiContractOrder;

/** The version of a recalled order that can be edited on this device. Other documents can't be edited here. */
export type EditableVersion = 'latest' | 'outdated' | 'none';

/** The back office refuses edits to an outdated version, and the user would have to enter them again. */
export const getLatestFirst = html`tap <strong>Get Latest</strong> on the order before you change it.`;

const orderNotConfirmed = html`The connection was lost, so the document may or may not have been recalled. The order is now in
  the Outbox.<br /><br />Please refresh Approvals. If the document is still there, recall it again. If it has gone,
  ${getLatestFirst}`;

const changesKept = html`You have changed this order in the Outbox meanwhile. <strong>It stays there with your changes</strong>,
  but has not been recalled.`;

/**
 * Recalls documents. Puts a recalled order into the outbox. If the recall is refused, restores the device's copy,
 * unless the user has edited the order meanwhile. Opens no dialogs. Rejects with an error that the caller must show.
 */
@Service()
export class RecallRequests {
  private readonly approvals = inject(MarloApprovalsService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contexts = inject(UserContexts);
  private readonly downloads = inject(PurchaseOrderDownload);
  private readonly identities = inject(MarloIdentityService);
  private readonly orders = inject(PurchaseOrderStore);
  private readonly requests = inject(ApprovalRequests);
  private readonly sites = inject(MarloSiteService);
  private readonly suppliers = inject(MarloSuppliersPickListService);

  /** Whether the recall would replace an order in the outbox, which the user may have edited. */
  async replacesUnsentOrder(approval: Approval): Promise<boolean> {
    if (!this.isForDevice(approval)) return false;
    this.requireCompanyOf(approval);
    const order = await this.orders.getOneByPONumber(approval.documentNumber);
    return !!order && !order._hasBeenSent;
  }

  /**
   * Recalls a document and returns what can be edited on this device. An order for several contracts isn't recalled but
   * returned: ask the user first, then pass it to `continueRecall`.
   */
  async performRecallAction(approval: Approval, say: Say): Promise<EditableVersion | MultiContractOrder> {
    if (!this.isForDevice(approval)) return this.continueRecall(approval);
    const order = await this.fetchOrder(approval, say);
    return order.isMultiContract ? order : this.recallToDevice(approval, order);
  }

  /** Recalls a document that can only be edited on the desktop. */
  async continueRecall(approval: Approval, order?: MultiContractOrder): Promise<EditableVersion> {
    await this.requests.performAction(approval, ApprovalAction.recall);
    // This moves the device's copy from the outbox to Sent Items.
    if (order?.sourceDocument) await this.orders.saveOne(order.sourceDocument);
    await this.approvals.forget(approval);
    return 'none';
  }

  /** Stores nothing. Runs before the recall, so that a failure here leaves the approval process unchanged. */
  private async fetchOrder(approval: Approval, say: Say): Promise<DocumentRecallMatchResult> {
    const company = this.requireCompanyOf(approval);
    // Downloads stop without telling the user when another company becomes current.
    const checkCompany = () => void this.requireCompanyOf(approval);
    await this.suppliers.getFromServer().finally(checkCompany);
    const fromServer = await this.downloads.fetchOne(approval.sourceDocumentID, company).finally(checkCompany);
    say('Analysing Server response...');
    return this.matchServerResponseToExistingRecord(fromServer, company, say).finally(checkCompany);
  }

  /** Throws unless the document's company is the current one, for which recalled orders are stored. */
  private requireCompanyOf({ companyUuid }: Approval): Company {
    const company = this.companies.requireCurrentCompany();
    if (company.uuid === companyUuid) return company;
    throw new UserFacingError(
      'Another Company',
      'This document belongs to another company. Please go back to that one first.',
    );
  }

  private async matchServerResponseToExistingRecord(
    fromServer: PurchaseOrderFromServer,
    company: Company,
    say: Say,
  ): Promise<DocumentRecallMatchResult> {
    say('Checking for existing record...');
    const localCopy = await this.orders.getOneByPONumber(fromServer.poNumber);
    const isMultiContract = hasSeveralContracts(fromServer);
    if (isMultiContract && !localCopy) return { isMultiContract, sourceDocument: null };

    say('Matching external references...');
    const order = localCopy
      ? withChanges(localCopy, { _hasBeenSent: true }) // even if the reply to sending it was lost
      : withChanges(new PurchaseOrder(), { companyUuid: company.uuid });
    const sourceDocument = await this.withSite(await this.downloads.merge(order, fromServer));
    return isMultiContract ? { isMultiContract, sourceDocument } : { isMultiContract, sourceDocument, localCopy };
  }

  /** Merging an order leaves its `siteId` empty. */
  private async withSite(order: PurchaseOrder): Promise<PurchaseOrder> {
    const site = await this.sites.getOneByReference(order.siteReference);
    return withChanges(order, { siteId: site?.uuid ?? null });
  }

  private async recallToDevice(
    approval: Approval,
    { sourceDocument, localCopy }: EditableOrder,
  ): Promise<EditableVersion> {
    const { isSameUser } = this.contexts.capture();
    // Stored before the recall is sent, since the app may be closed before the reply arrives.
    const recalled = { _wasRecalled: true, _hasBeenSent: false, _wasMovedManually: false };
    const { uuid } = await this.orders.saveOne(withChanges(sourceDocument, recalled));
    const stored = (await this.orders.getSnapshot(uuid))!;
    try {
      const isDone = () => this.hasBeenRecalled(sourceDocument, approval);
      await this.requests.performAction(approval, ApprovalAction.recall, '', isDone);
    } catch (error) {
      if (!isSameUser()) throw error; // the orders on this device may be those of another user by now
      if (error instanceof NotConfirmed) throw new UserFacingError('Recall Not Confirmed', orderNotConfirmed);
      const now = await this.orders.getSnapshot(uuid);
      // Restoring a copy that was in the outbox keeps new photos as well, so only other changes prevent it.
      const returnsToOutbox = localCopy?._hasBeenSent === false;
      if (now && (returnsToOutbox ? differ(now.document, stored.document) : differ(now, stored))) {
        if (!(error instanceof UserFacingError)) throw error;
        throw new UserFacingError(error.title, html`${error.details}<br /><br />${changesKept}`);
      }
      if (localCopy) await this.orders.saveOne(localCopy);
      else await this.orders.deleteAll([uuid]);
      throw error;
    }
    const editable = await this.updateRecalled(stored.document);
    await this.approvals.forget(approval);
    return editable;
  }

  /** A recalled order has a new version and no longer waits for approval. An edited one still does. */
  private async hasBeenRecalled({ serverId, rowVersion }: PurchaseOrder, approval: Approval): Promise<boolean> {
    const company = this.requests.companyOf(approval);
    const latest = await this.downloads.fetchOne(serverId, company, { suppressErrors: true });
    return Number(latest.rowVersion) !== rowVersion && !(await this.requests.findWaiting(approval));
  }

  /**
   * The order has left the approval process, so its copy stays on the device even if the rest fails, or if the user has
   * edited it meanwhile.
   */
  private async updateRecalled(order: PurchaseOrder): Promise<EditableVersion> {
    try {
      if (differ(await this.orders.reread(order), order)) return 'outdated';
      const latest = await this.downloads.refreshValuesFromServer(order);
      await this.orders.saveOne(await this.withSite(latest));
      return 'latest';
    } catch {
      return 'outdated'; // the user is told so at the end
    }
  }

  /** The device only edits orders, and only if the user has access to them. */
  private isForDevice({ transactionType }: Approval): boolean {
    return transactionType === TransactionType.purchaseOrder && this.identities.mayUse('purchaseOrders');
  }
}
