import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { type Html, html } from '../../../infrastructure/utils/html';
import { readFigure } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { purchaseOrders } from '../../../services/outbox/document-families';
import {
  CannotSend,
  DocumentKind,
  movedByHand,
  type OutboxAction,
  type OutboxItem,
  type SendOutcome,
  type SendReply,
} from '../../../services/outbox/document-kind';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import type { PurchaseOrder } from '../order/purchase-order';
import { type ListedOrder, PurchaseOrderActions } from '../order/purchase-order-actions';
import { PurchaseOrderStore } from '../order/purchase-order-store';
import { OrderRecalculation } from './order-recalculation';
import { PurchaseOrderRequest } from './purchase-order-request';
import { askToUncheck, findObstacle, findUncheckedEmails, isWronglyChecked } from './purchase-order-send-checks';
import { EstimateRefresh } from './estimate-refresh';

/** Purchase orders in the outbox. */
@Service()
export class PurchaseOrderKind extends DocumentKind<PurchaseOrder> {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly estimates = inject(EstimateRefresh);
  private readonly actions = inject(PurchaseOrderActions);
  private readonly recalculation = inject(OrderRecalculation);
  private readonly identities = inject(MarloIdentityService);
  private readonly request = inject(PurchaseOrderRequest);
  protected readonly store = inject(PurchaseOrderStore);

  readonly family = purchaseOrders;
  readonly endpoint = Endpoint.sendPurchaseOrderOutbox;
  override readonly unreadableReply = "An unknown error occurred - Did not understand the Brimley Server's response";

  async list(sent: boolean): Promise<OutboxItem<PurchaseOrder>[]> {
    return (await this.actions.list(sent)).map(listed => this.itemOf(listed));
  }

  private itemOf({ order, supplierName, needsAttention }: ListedOrder): OutboxItem<PurchaseOrder> {
    const getLatest: OutboxAction = {
      text: 'Get Latest',
      icon: 'cloud-download',
      color: 'secondary',
      run: () => this.actions.getLatest(order),
    };
    const explain: OutboxAction = {
      text: 'Attention',
      icon: 'warning',
      color: 'danger',
      staysOpen: true,
      run: () => this.actions.explainWarning(order).then(() => false),
    };
    return {
      document: order,
      needsAttention,
      heading: order.purchaseOrderNumber || '(no P/O number)',
      lines: [supplierName],
      date: this.dateText(order.orderDate),
      remarks: [
        ...(order._wasMovedManually ? [movedByHand] : []),
        ...(order._wasRecalled ? [{ text: 'Recalled from Approvals' }] : []),
      ],
      actions: [...(order.rowVersion ? [getLatest] : []), ...(needsAttention ? [explain] : [])],
    };
  }

  open(order: PurchaseOrder): Promise<void> {
    return this.actions.open(order);
  }

  override async prepare(
    orders: readonly PurchaseOrder[],
    isAlone: boolean,
  ): Promise<readonly PurchaseOrder[] | undefined> {
    const alone = isAlone ? { approvalsAvailable: this.identities.mayUse('approvals') } : undefined;
    const company = this.companies.currentCompany()!;
    const current = await this.recalculation.bringUpToDate(orders, company);
    if (!current) return undefined;
    const obstacle = findObstacle(current, company, alone);
    if (obstacle) {
      this.toasts.error(obstacle.title, obstacle.text);
      return undefined;
    }
    const wrong = current.filter(isWronglyChecked);
    if (!wrong.length) return current;
    if (!(await this.alerts.ask('Checked Status', askToUncheck(wrong, isAlone), 'Uncheck & Send'))) return undefined;
    return this.uncheck(current);
  }

  private async uncheck(orders: readonly PurchaseOrder[]): Promise<PurchaseOrder[]> {
    const unchecked: PurchaseOrder[] = [];
    for (const order of orders) {
      const changed = withChanges(order, { checkedStatus: false, _emailRequested: false });
      unchecked.push(isWronglyChecked(order) ? await this.store.saveOne(changed) : order);
    }
    return unchecked;
  }

  async createRequest(orders: readonly PurchaseOrder[], company: Company): Promise<object | CannotSend> {
    const uncheckedEmails = findUncheckedEmails(orders, company);
    return uncheckedEmails ? new CannotSend(uncheckedEmails) : this.request.create(orders, company);
  }

  override followUp(orders: readonly PurchaseOrder[], company: Company): Promise<void> {
    return this.estimates.refresh(orders, company);
  }

  override async explainRefusal(
    { statusMessage, newLimit }: SendReply & { newLimit?: unknown },
    company: Company,
  ): Promise<Html | undefined> {
    const limit = readFigure(newLimit);
    switch (statusMessage?.toLowerCase()) {
      case 'auth limit changed':
        if (!Number.isNaN(limit)) await this.changeLimit(company, limit);
        return html`Brimley rejected the request because your <em>Authorisation Limit</em> has changed. <br /><br />
          Any Purchase Orders affected by this change have been marked as invalid and will be highlighted in red.
          <br /><br />
          If there are no red items in the Outbox, <strong>try sending again</strong>.`;
      case 'estimate differs':
        return html`Brimley rejected the request because one or more items on this order are out of date. <br /><br />
          Refreshing the Contract list will likely fix this. <br /><br />
          (Use 'Pull to refresh' on any Contract selector)`;
      default:
        return undefined;
    }
  }

  /** Stores the new limit; the lists then update their marks. The refusal is explained even if storing fails. */
  private async changeLimit(company: Company, limit: number): Promise<void> {
    await this.companies
      .edit(company, draft => void (draft.purchaseOrderAuthLimit = limit))
      .catch(this.toasts.reportError);
  }

  override tellOutcome(order: PurchaseOrder, outcome: SendOutcome): void {
    if (!outcome.isSent || !order._emailRequested) {
      super.tellOutcome(order, outcome);
      return;
    }
    const [email] = outcome.emailStates;
    if (email?.success === true) {
      this.toasts.success('All Done!', 'Purchase Order submitted and Email queued successfully');
    } else if (email) {
      this.toasts.warning(
        'Purchase Order submitted, but...',
        'Something went wrong sending the requested email. This can be re-sent from Brimley.',
      );
    }
  }
}
