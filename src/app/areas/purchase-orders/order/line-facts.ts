import { inject, Service } from '@angular/core';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloVatRatePickListService } from '../../../services/reference/marlo-vat-rate-pick-list.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { addOrdered, type LineFacts } from './purchase-order-line-rules';
import { PurchaseOrderStore } from './purchase-order-store';

/** Loads the data from which order lines are calculated. */
@Service()
export class LineFactsLoader {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly toasts = inject(MarloToastsService);
  private readonly vatRates = inject(MarloVatRateService);
  private readonly vatRatePickList = inject(MarloVatRatePickListService);
  private readonly store = inject(PurchaseOrderStore);

  async factsFor(order: PurchaseOrder, line: PurchaseOrderLine): Promise<LineFacts> {
    return (await this.factsForAll(order, [line]))(line);
  }

  /** Like `factsFor`, but for several lines: reads the data that they share only once. */
  async factsForAll(
    order: PurchaseOrder,
    lines: readonly PurchaseOrderLine[],
  ): Promise<(line: PurchaseOrderLine) => LineFacts> {
    const company = this.companies.currentCompany()!;
    const vatRates = await this.vatRates.getAll();
    const variations = new Map<string, Awaited<ReturnType<typeof this.readVariation>>>();
    for (const line of lines) {
      if (!variations.has(variationOf(line))) variations.set(variationOf(line), await this.readVariation(order, line));
    }
    return line => {
      const { itemReferences, otherOrders } = variations.get(variationOf(line))!;
      const siblings = order.lines.filter(({ uuid }) => uuid !== line.uuid);
      const besides = siblings.filter(sibling => variationOf(sibling) === variationOf(line));
      return { company, vatRates, itemReferences, elsewhere: addOrdered(otherOrders, besides) };
    };
  }

  private async readVariation(order: PurchaseOrder, { contractId, variationNumber }: PurchaseOrderLine) {
    const [variation, otherOrders] = await Promise.all([
      this.contracts.getVariationByNumber(variationNumber, contractId),
      this.store.getUsageByOtherOrders(order, contractId, variationNumber),
    ]);
    return { itemReferences: variation?.itemReferences ?? [], otherOrders };
  }

  /** Downloads the VAT rates if the device has none yet, and returns whether it did. If that fails, shows an error. */
  async fetchMissingRates(): Promise<boolean> {
    if ((await this.vatRates.getAll()).length) return false;
    return !!(await this.vatRatePickList.refreshPickList(false).catch(this.toasts.reportError));
  }
}

function variationOf({ contractId, variationNumber }: PurchaseOrderLine): string {
  return `${contractId} ${variationNumber}`;
}
