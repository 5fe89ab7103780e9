import { inject, Service, signal } from '@angular/core';
import { ContractChoices } from '../../../components/contract-choices';
import { FieldOptions } from '../../../components/mlo-select/field-options';
import { Network } from '../../../platform/network';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { UserContexts } from '../../../services/account/user-context';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloSiteService } from '../../../services/reference/marlo-site.service';
import { MarloSitesPickListService } from '../../../services/reference/marlo-sites-pick-list.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { MarloSuppliersPickListService } from '../../../services/reference/marlo-suppliers-pick-list.service';
import { MarloUnitsOfMeasurePickListService } from '../../../services/reference/marlo-units-of-measure-pick-list.service';
import { MarloVatRatePickListService } from '../../../services/reference/marlo-vat-rate-pick-list.service';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import type { PurchaseOrder } from '../order/purchase-order';
import { moveToContract, moveToVariation } from '../order/purchase-order-changes';
import { deliveryAddressOf } from '../order/purchase-order-rules';

/** Options for the fields of the order's header. Choosing one can change other parts of the order. */
@Service({ autoProvided: false })
export class OrderChoices extends ContractChoices {
  private readonly companies = inject(MarloCompanyService);
  private readonly loader = inject(MarloLoaderService);
  private readonly network = inject(Network);
  private readonly orders = inject(MarloPurchaseOrderService);
  private readonly siteStore = inject(MarloSiteService);
  private readonly supplierStore = inject(MarloSupplierService);
  private readonly siteList = inject(MarloSitesPickListService);
  private readonly supplierList = inject(MarloSuppliersPickListService);
  private readonly unitList = inject(MarloUnitsOfMeasurePickListService);
  private readonly vatRateList = inject(MarloVatRatePickListService);
  private readonly isSamePage = inject(UserContexts).capture().isSamePage;

  /** The customer whose sites are offered. */
  private accountReference?: string;

  readonly suppliers = new FieldOptions(skipServerCall => this.supplierList.refreshPickList(skipServerCall));
  readonly sites = new FieldOptions(skipServerCall =>
    this.siteList.refreshPickList(skipServerCall, this.accountReference),
  );

  /** The site that the address was last filled in from. */
  readonly autoFillSiteId = signal<string | null>(null);

  async init(): Promise<void> {
    const contractId = this.orders.currentPurchaseOrder()?.contractId;
    const lists = async () => {
      const contracts = this.contracts.load();
      // An order that has a contract can be edited while the list is being downloaded.
      await (contractId ? this.offerChoicesOf(contractId) : contracts);
    };
    const isNewDevice = !this.companies.currentCompany()?.contractsRefreshed;
    await (isNewDevice ? this.loader.during('Getting Contracts...', lists) : lists());
    void this.fetchListsForLines();
  }

  /** The connection may be gone when the first line is entered, and the order would go out without VAT. */
  private async fetchListsForLines(): Promise<void> {
    const missing = [this.vatRateList, this.unitList].filter(list => !list.getLastRefreshed());
    if (!missing.length || !(await this.network.isConnected())) return;
    await Promise.allSettled(missing.map(list => list.getFromServer({ isQuiet: true }))); // the line editor retries
  }

  async contractChanged(contractId: string): Promise<void> {
    await this.loader.during('Checking Details...', async () => {
      const [contract, variationNumber] = await this.offerChoicesOf(contractId);
      if (!contract || contractId !== this.contractId) return; // the user has chosen another one meanwhile
      this.edit(order => moveToContract(order, contract, variationNumber));
      this.autoFillSiteId.set(contract.siteReference || null);
    });
    void this.fetchListsForLines(); // the device may have been offline when the order was opened
  }

  variationChanged(variationNumber: number): void {
    this.edit(order => moveToVariation(order, variationNumber));
  }

  async supplierChanged(supplierId: string): Promise<void> {
    const supplier = await this.supplierStore.getOneByBrimleyId(supplierId);
    if (!supplier) return;
    const { accountReference: supplierAccountReference, emailAddress } = supplier;
    this.edit(order => Object.assign(order, { supplierId, supplierAccountReference, emailAddress }));
  }

  async siteChanged(siteReference: string): Promise<void> {
    const site = await this.siteStore.getOneByReference(siteReference, this.accountReference);
    this.edit(order => Object.assign(order, { siteReference, ...(site && deliveryAddressOf(site)) }));
    this.autoFillSiteId.set(siteReference);
  }

  /** Fills in the supplier's e-mail address if the order is to be e-mailed and has none itself. */
  async emailRequested(isRequested: boolean): Promise<void> {
    this.edit(order => void (order._emailRequested = isRequested));
    const { supplierAccountReference, emailAddress } = this.orders.currentPurchaseOrder()!;
    if (!isRequested || emailAddress) return;
    const supplier = await this.supplierStore.getOneByAccountReference(supplierAccountReference);
    this.edit(order => void (order.emailAddress ||= supplier?.emailAddress ?? ''));
  }

  /** Does nothing if the user has left the order while the choice was looked up: another one may be open by now. */
  private edit(change: (order: PurchaseOrder) => void): void {
    if (this.isSamePage()) this.orders.edit(change);
  }

  private async offerChoicesOf(contractId: string) {
    if (!this.suppliers.options()?.length) void this.suppliers.load(); // not awaited: this can be a long download
    const choices = await this.offerVariationsOf(contractId);
    this.accountReference = choices[0]?.accountReference;
    void this.sites.load();
    return choices;
  }
}
