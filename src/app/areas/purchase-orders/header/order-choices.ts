import { inject, Service, signal } from '@angular/core';
import { FieldOptions } from '../../../components/mlo-select/field-options';
import { Network } from '../../../platform/network';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import type { Contract } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { MarloSiteService } from '../../../services/reference/marlo-site.service';
import { MarloSitesPickListService } from '../../../services/reference/marlo-sites-pick-list.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { MarloSuppliersPickListService } from '../../../services/reference/marlo-suppliers-pick-list.service';
import { MarloUnitsOfMeasurePickListService } from '../../../services/reference/marlo-units-of-measure-pick-list.service';
import { MarloVariationsPickListService } from '../../../services/reference/marlo-variations-pick-list.service';
import { MarloVatRatePickListService } from '../../../services/reference/marlo-vat-rate-pick-list.service';
import { EmptyListRetry } from '../../../services/reference/empty-list-retry';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import { moveToContract, moveToVariation } from '../order/purchase-order-changes';
import { deliveryAddressOf } from '../order/purchase-order-rules';

/** Options for the fields of the order's header. Choosing one can change other parts of the order. */
@Service({ autoProvided: false })
export class OrderChoices {
  private readonly companies = inject(MarloCompanyService);
  private readonly contractStore = inject(MarloContractService);
  private readonly loader = inject(MarloLoaderService);
  private readonly network = inject(Network);
  private readonly orders = inject(MarloPurchaseOrderService);
  private readonly emptyListRetry = inject(EmptyListRetry);
  private readonly siteStore = inject(MarloSiteService);
  private readonly supplierStore = inject(MarloSupplierService);
  private readonly contractList = inject(MarloContractsPickListService);
  private readonly siteList = inject(MarloSitesPickListService);
  private readonly supplierList = inject(MarloSuppliersPickListService);
  private readonly unitList = inject(MarloUnitsOfMeasurePickListService);
  private readonly variationList = inject(MarloVariationsPickListService);
  private readonly vatRateList = inject(MarloVatRatePickListService);

  /** The contract whose variations and sites are offered. */
  private contract: Contract | null = null;

  readonly contracts = new FieldOptions(skipServerCall => this.contractList.refreshPickList(skipServerCall));
  readonly variations = new FieldOptions(skipServerCall => this.refreshVariations(skipServerCall));
  readonly suppliers = new FieldOptions(skipServerCall => this.supplierList.refreshPickList(skipServerCall));
  readonly sites = new FieldOptions(skipServerCall =>
    this.siteList.refreshPickList(skipServerCall, this.contract?.accountReference),
  );

  /** The site that the address was last filled in from. */
  readonly autoFillSiteId = signal<string | null>(null);

  async init(): Promise<void> {
    const contractId = this.orders.currentPurchaseOrder()?.contractId;
    const lists = () => Promise.all([this.contracts.load(), contractId && this.offerChoicesOf(contractId)]);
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
      const contract = await this.offerChoicesOf(contractId);
      if (!contract) return;
      const hasMainVariation = this.variations.options()?.some(({ value }) => Number(value) === 0);
      this.orders.edit(order => moveToContract(order, contract, hasMainVariation ? 0 : null));
      this.autoFillSiteId.set(contract.siteReference || null);
    });
  }

  variationChanged(variationNumber: number): void {
    this.orders.edit(order => moveToVariation(order, variationNumber));
  }

  async supplierChanged(supplierId: string): Promise<void> {
    const supplier = await this.supplierStore.getOneByBrimleyId(supplierId);
    if (!supplier) return;
    const { accountReference: supplierAccountReference, emailAddress } = supplier;
    this.orders.edit(order => Object.assign(order, { supplierId, supplierAccountReference, emailAddress }));
  }

  async siteChanged(siteReference: string): Promise<void> {
    const site = await this.siteStore.getOneByReference(siteReference);
    this.orders.edit(order => Object.assign(order, { siteReference, ...(site && deliveryAddressOf(site)) }));
    this.autoFillSiteId.set(siteReference);
  }

  /** Fills in the supplier's e-mail address if the order is to be e-mailed and has none itself. */
  async emailRequested(isRequested: boolean): Promise<void> {
    const { supplierAccountReference, emailAddress } = this.orders.currentPurchaseOrder()!;
    const supplier =
      isRequested && !emailAddress
        ? await this.supplierStore.getOneByAccountReference(supplierAccountReference)
        : undefined;
    this.orders.edit(order => {
      order._emailRequested = isRequested;
      order.emailAddress ||= supplier?.emailAddress ?? '';
    });
  }

  private async offerChoicesOf(contractId: string): Promise<Contract | null> {
    this.contract = await this.contractStore.getOne(contractId, { skipChildCollections: true });
    void this.suppliers.load(); // a new device has to download these first
    void this.sites.load();
    await this.variations.load();
    return this.contract;
  }

  private refreshVariations(skipServerCall: boolean) {
    const contractId = this.contract?.uuid ?? '';
    return this.emptyListRetry.refresh(skip => this.variationList.refreshPickList(contractId, skip), skipServerCall);
  }
}
