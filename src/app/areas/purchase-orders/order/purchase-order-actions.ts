import { inject, Service } from '@angular/core';
import { TabsMode } from '../../../infrastructure/enums/documents';
import { html } from '../../../infrastructure/utils/html';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloTabsService } from '../../../services/document/marlo-tabs.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { MarloPurchaseOrderService } from './marlo-purchase-order.service';
import type { PurchaseOrder } from './purchase-order';
import { PurchaseOrderDownload } from './purchase-order-download';
import { checkOrderWithinLimit, explainOrderWarning, orderNeedsAttention } from './purchase-order-rules';
import { PurchaseOrderStore } from './purchase-order-store';

/** An order as a list shows it. */
export interface ListedOrder {
  readonly order: PurchaseOrder;
  readonly supplierName: string;
  readonly needsAttention: boolean;
}

/** The operations that the order list and the outbox share. */
@Service()
export class PurchaseOrderActions {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly downloads = inject(PurchaseOrderDownload);
  private readonly identities = inject(MarloIdentityService);
  private readonly loader = inject(MarloLoaderService);
  private readonly orders = inject(MarloPurchaseOrderService);
  private readonly store = inject(PurchaseOrderStore);
  private readonly suppliers = inject(MarloSupplierService);
  private readonly tabs = inject(MarloTabsService);
  private readonly toasts = inject(MarloToastsService);

  /** The current company's orders that have, or have not, been sent. */
  async list(sent: boolean): Promise<ListedOrder[]> {
    const company = this.companies.currentCompany()!;
    const orders = await this.store.getAll({ sent });
    const suppliers = await this.suppliers.getAllByBrimleyIds(orders.map(({ supplierId }) => supplierId));
    const names = new Map(suppliers.map(({ id, name }) => [id, name]));
    const marked = sent ? orders : await this.markByLimit(orders, company);
    return marked.map(order => ({
      order,
      supplierName: names.get(order.supplierId) ?? '(no supplier)',
      needsAttention: orderNeedsAttention(order, company),
    }));
  }

  /** The user's limit may have changed since the orders were saved. If storing the marks fails, still returns them. */
  private async markByLimit(orders: readonly PurchaseOrder[], company: Company): Promise<readonly PurchaseOrder[]> {
    const marked = orders.map(order => checkOrderWithinLimit(order, company));
    const changed = marked.filter((order, i) => order !== orders[i]);
    if (changed.length) await this.store.saveLimitMarks(changed).catch(this.toasts.reportError);
    return marked;
  }

  async open(order: PurchaseOrder): Promise<void> {
    await this.orders.setCurrent(await this.store.reread(order));
    await this.tabs.open(TabsMode.purchaseOrders, this.orders.document);
  }

  explainWarning(order: PurchaseOrder): Promise<void> {
    const company = this.companies.currentCompany()!;
    const approvalsAvailable = this.identities.mayUse('approvals');
    return this.alerts.tell('Order Needs Attention', explainOrderWarning(order, { company, approvalsAvailable }));
  }

  /** Replaces the order with the back office's version if the user agrees. Returns whether that was done. */
  async getLatest(order: PurchaseOrder): Promise<boolean> {
    const mayDownload = await this.alerts.ask(
      'Get Latest Version',
      html`This will download the latest version of this order from Brimley, ensuring it's up to date before you make
        further edits. <br /><br /><strong
          >Any edits you have made but not yet sent back to Brimley will be lost.</strong
        >`,
      'Download',
    );
    if (!mayDownload) return false;
    try {
      const stored = await this.store.reread(order);
      await this.loader.during('Downloading Purchase Order...', say =>
        this.downloads.refreshValuesFromServer(stored, say),
      );
    } catch (error) {
      this.toasts.reportError(error);
      return false;
    }
    this.toasts.success('Updated', 'You can now re-apply your edits');
    return true;
  }
}
