import { inject, Service } from '@angular/core';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloVatRatePickListService } from '../../../services/reference/marlo-vat-rate-pick-list.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import { MissingLists } from '../../../services/reference/missing-lists';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { addOrdered, cancellationOf, type LineFacts } from './purchase-order-line-rules';
import { PurchaseOrderStore } from './purchase-order-store';

type FactsOf = (line: PurchaseOrderLine) => LineFacts;

/** Loads the data from which order lines are calculated. */
@Service()
export class LineFactsLoader {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly missingLists = inject(MissingLists);
  private readonly toasts = inject(MarloToastsService);
  private readonly vatRates = inject(MarloVatRateService);
  private readonly vatRatePickList = inject(MarloVatRatePickListService);
  private readonly store = inject(PurchaseOrderStore);

  async factsFor(order: PurchaseOrder, line: PurchaseOrderLine): Promise<LineFacts> {
    return (await this.factsForAll(order, [line]))(line);
  }

  /** Like `factsFor`, but for several lines: reads the data that they share only once. */
  async factsForAll(order: PurchaseOrder, lines: readonly PurchaseOrderLine[]): Promise<FactsOf> {
    const otherOrders = (await this.store.getAll({ sent: false })).filter(({ uuid }) => uuid !== order.uuid);
    const unsent = [...otherOrders, order].flatMap(({ allLines }) => allLines);
    return this.factsAmong(unsent, lines);
  }

  /** Like `factsForAll`, but only the `counted` lines use up the estimates. */
  async factsAmong(counted: readonly PurchaseOrderLine[], lines = counted): Promise<FactsOf> {
    const company = this.companies.currentCompany()!;
    const vatRates = await this.vatRates.getAll();
    const items = new Map<string, readonly ContractVariationItemReference[]>();
    for (const [variation, [line]] of Map.groupBy(lines, variationOf))
      items.set(variation, await this.readItems(line!));

    const ordered = counted.filter(({ isDeleted }) => !isDeleted);
    const byVariation = Map.groupBy([...ordered, ...counted.map(cancellationOf)], variationOf);
    return line => {
      const others = byVariation.get(variationOf(line))?.filter(({ uuid }) => uuid !== line.uuid) ?? [];
      const itemReferences = items.get(variationOf(line))!;
      return { company, vatRates, itemReferences, elsewhere: addOrdered(new Map(), others) };
    };
  }

  private async readItems({ contractId, variationNumber }: PurchaseOrderLine) {
    return (await this.contracts.getVariationByNumber(variationNumber, contractId))?.itemReferences ?? [];
  }

  /**
   * Downloads the VAT rates if that hasn't been done since the last clean-up, and returns whether it did. If that
   * fails, shows an error.
   */
  async fetchMissingRates(): Promise<boolean> {
    if (this.vatRatePickList.getLastRefreshed() || !(await this.missingLists.canBeDownloaded())) return false;
    return !!(await this.vatRatePickList.refreshPickList(false).catch(this.toasts.reportError));
  }
}

function variationOf({ contractId, variationNumber }: PurchaseOrderLine): string {
  return `${contractId} ${variationNumber}`;
}
