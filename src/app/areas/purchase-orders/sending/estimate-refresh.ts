import { inject, Service } from '@angular/core';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractRefreshService } from '../../../services/reference/marlo-contract-refresh.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import type { PurchaseOrder } from '../order/purchase-order';

/** Downloads the contracts of sent orders again, since the orders use up part of their estimates. */
@Service()
export class EstimateRefresh {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly refreshes = inject(MarloContractRefreshService);
  private readonly toasts = inject(MarloToastsService);

  /** When each order was sent, until the estimates on the device include it. */
  private readonly sentAt = new Map<PurchaseOrder, string>();

  /** Sent orders that the estimates on the device don't include: their download is still under way or has failed. */
  async findMissing(): Promise<PurchaseOrder[]> {
    for (const [order, time] of this.sentAt) {
      const contract = await this.contracts.getOne(order.contractId);
      if ((contract?.variationsRefreshed ?? '') >= time) this.sentAt.delete(order);
    }
    return [...this.sentAt.keys()];
  }

  async refresh(orders: readonly PurchaseOrder[], company: Company): Promise<void> {
    const now = new Date().toISOString();
    for (const order of orders) this.sentAt.set(order, now);
    const refresh = ({ contractId }: PurchaseOrder) => this.refreshOne(contractId, company);
    await Promise.all(orders.map(order => refresh(order).catch(this.toasts.reportError)));
  }

  private async refreshOne(uuid: string, company: Company): Promise<void> {
    const contract = await this.contracts.getOne(uuid);
    if (!contract || this.companies.currentCompany()?.uuid !== company.uuid) return;
    const latest = await this.refreshes.fetchLatest(contract, 'Contracts');
    if (latest) await this.contracts.saveOne(latest);
  }
}
