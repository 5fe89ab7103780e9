import { inject, Service, signal, type WritableSignal } from '@angular/core';
import { FieldOptions, type SelectOptions } from '../../../components/mlo-select/field-options';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloItemRefsPickListService } from '../../../services/reference/marlo-item-refs-pick-list.service';
import { MarloUnitsOfMeasurePickListService } from '../../../services/reference/marlo-units-of-measure-pick-list.service';
import { MarloVatRatePickListService } from '../../../services/reference/marlo-vat-rate-pick-list.service';
import type { PickListItem } from '../../../services/reference/pick-list-item';
import { LineFactsLoader } from '../order/line-facts';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { type LineFacts, withTotals, withVat } from '../order/purchase-order-line-rules';

/** Options and data for the line editor. Loaded when it opens, and again when the user refreshes a list. */
@Service({ autoProvided: false })
export class LineChoices {
  private readonly companies = inject(MarloCompanyService);
  private readonly factsLoader = inject(LineFactsLoader);
  private readonly itemRefList = inject(MarloItemRefsPickListService);
  private readonly toasts = inject(MarloToastsService);
  private readonly unitList = inject(MarloUnitsOfMeasurePickListService);
  private readonly vatRateList = inject(MarloVatRatePickListService);

  private order!: PurchaseOrder;
  private line!: WritableSignal<PurchaseOrderLine>;

  /** Undefined until the stored data has been read. */
  readonly facts = signal<LineFacts | undefined>(undefined);
  readonly units = new FieldOptions(skipServerCall => this.unitList.refreshPickList(skipServerCall));
  private readonly vatRateOptions = signal<readonly PickListItem[]>([]);
  readonly vatRates: SelectOptions = { options: this.vatRateOptions, refresh: () => this.refreshVatRates() };
  readonly items: SelectOptions = {
    options: () => {
      // Older back offices don't say which items can be ordered.
      const offersAll = !this.companies.serverSupports('purchaseOrders');
      const items = this.facts()?.itemReferences ?? [];
      return this.itemRefList.buildPickListItems(items.filter(item => offersAll || item.allowPurchaseOrderPostings));
    },
    refresh: async () => {
      await this.itemRefList.download(this.line().contractId);
      await this.readAgain();
      return true;
    },
  };

  /** The user can enter the line as soon as `facts` is set, even if the VAT rates still have to be downloaded. */
  async load(order: PurchaseOrder, line: WritableSignal<PurchaseOrderLine>): Promise<void> {
    this.order = order;
    this.line = line;
    void this.units.load();
    await this.read();
    if (!(await this.factsLoader.fetchMissingRates())) return;
    await this.read();
    if (!order._hasBeenSent) line.update(current => withVat(current, this.facts()!.vatRates));
  }

  private async refreshVatRates(): Promise<boolean> {
    const refreshed = await this.vatRateList.refreshPickList(false).catch(this.toasts.reportError);
    if (refreshed) await this.readAgain();
    return !!refreshed;
  }

  /** Recalculates the line, as a download can change VAT rates and estimates. */
  private async readAgain(): Promise<void> {
    await this.read();
    this.line.update(line => withTotals(line, this.facts()!));
  }

  private async read(): Promise<void> {
    const { order } = this;
    const facts = await this.factsLoader.factsFor(order, this.line());
    this.vatRateOptions.set(await this.vatRateList.buildPickListItems(facts.vatRates, order.dueDate, order.supplierId));
    this.facts.set(facts);
  }
}
