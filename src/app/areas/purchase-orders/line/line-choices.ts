import { computed, inject, Service, signal } from '@angular/core';
import { FieldOptions, type PulledField } from '../../../components/mlo-select/field-options';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractRefreshService } from '../../../services/reference/marlo-contract-refresh.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloItemRefsPickListService } from '../../../services/reference/marlo-item-refs-pick-list.service';
import { MarloUnitsOfMeasurePickListService } from '../../../services/reference/marlo-units-of-measure-pick-list.service';
import { MarloVatRatePickListService } from '../../../services/reference/marlo-vat-rate-pick-list.service';
import type { PickListItem } from '../../../services/reference/pick-list-item';
import { PickListRefreshPackage } from '../../../services/reference/pick-list-refresh-package';
import { LineFactsLoader } from '../order/line-facts';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import type { LineFacts } from '../order/purchase-order-line-rules';

/** Options and data for the line editor. Loaded when it opens, and again when the user refreshes a list. */
@Service({ autoProvided: false })
export class LineChoices {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly refreshes = inject(MarloContractRefreshService);
  private readonly factsLoader = inject(LineFactsLoader);
  private readonly itemRefList = inject(MarloItemRefsPickListService);
  private readonly toasts = inject(MarloToastsService);
  private readonly unitList = inject(MarloUnitsOfMeasurePickListService);
  private readonly vatRateList = inject(MarloVatRatePickListService);

  private edited!: { order: PurchaseOrder; line: PurchaseOrderLine };

  /** None until the stored data has been read. */
  readonly facts = signal<LineFacts | undefined>(undefined);
  readonly units = new FieldOptions(skipServerCall => this.unitList.refreshPickList(skipServerCall));
  readonly vatRatePickList = signal<readonly PickListItem[]>([]);
  readonly itemRefPickList = computed(() => {
    const wantsAll = !this.companies.serverSupportsPurchaseOrders();
    const items = this.facts()?.itemReferences ?? [];
    return this.itemRefList.buildPickListItems(items.filter(item => wantsAll || item.allowPurchaseOrderPostings));
  });

  async load(order: PurchaseOrder, line: PurchaseOrderLine): Promise<void> {
    this.edited = { order, line };
    void this.units.load();
    await this.read();
  }

  /** Returns whether there are new rates. */
  async fetchMissingRates(): Promise<boolean> {
    const hasNew = await this.factsLoader.fetchMissingRates();
    if (hasNew) await this.read();
    return hasNew;
  }

  /** Also downloads a missing variation. If that fails, shows the error and offers the stored items. */
  async refreshItemRefPickList(field: PulledField): Promise<void> {
    const contract = await this.contracts.getOne(this.edited.line.contractId, { skipChildCollections: true });
    if (contract) await this.refreshes.refreshVariations(contract, 'Item References').catch(this.toasts.reportError);
    await this.read();
    await field.updateOptions(new PickListRefreshPackage(this.itemRefPickList()));
  }

  /** If the download fails, showing the error also closes the list. */
  async refreshVatRatePickList(field: PulledField): Promise<void> {
    const { dueDate, supplierId } = this.edited.order;
    const refreshed = await this.vatRateList.refreshPickList(false, dueDate, supplierId).catch(this.toasts.reportError);
    if (!refreshed) return;
    await this.read();
    await field.updateOptions(refreshed);
  }

  private async read(): Promise<void> {
    const { order, line } = this.edited;
    const facts = await this.factsLoader.factsFor(order, line);
    this.vatRatePickList.set(
      await this.vatRateList.buildPickListItems(facts.vatRates, order.dueDate, order.supplierId),
    );
    this.facts.set(facts);
  }
}
