import { computed, inject, Service } from '@angular/core';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { DocumentType } from '../../../infrastructure/enums/documents';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html, linesAsHtml } from '../../../infrastructure/utils/html';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import type { DocumentChanges } from '../../../services/document/open-document';
import { type DocumentDescription, TabbedDocumentEditor } from '../../../services/document/tabbed-document-editor';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import type { Supplier } from '../../../services/reference/supplier';
import { LineFactsLoader } from './line-facts';
import { findOrderProblems, type OrderProblem, shownAfterSaving } from './order-problems';
import { PurchaseOrder, type PurchaseOrderLine } from './purchase-order';
import { putLine } from './purchase-order-changes';
import { checkIfLineExceedsEstimate } from './purchase-order-line-rules';
import { PurchaseOrderNumbers } from './purchase-order-numbers';
import { checkOrderWithinLimit, deliveryAddressOf, hasReservedNumber } from './purchase-order-rules';
import { PurchaseOrderStore } from './purchase-order-store';

/** The order open in the document tabs. */
@Service()
export class MarloPurchaseOrderService extends TabbedDocumentEditor<PurchaseOrder> {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly identities = inject(MarloIdentityService);
  private readonly suppliers = inject(MarloSupplierService);
  private readonly lineFacts = inject(LineFactsLoader);
  private readonly numbers = inject(PurchaseOrderNumbers);
  protected readonly store = inject(PurchaseOrderStore);

  readonly currentPurchaseOrder = this.current;

  /** Whether the app checks estimates itself: the company wants warnings, and nobody approves the order later. */
  readonly checksEstimates = computed(
    () => this.companies.showBudgetWarningsPurchaseOrders() && !this.identities.mayUse('approvals'),
  );

  /**
   * Creates an order with the company's defaults, without storing or opening it. An order with a reserved number counts
   * as changed, so that leaving it without saving asks the user and releases the number.
   */
  async create(reservedNumber = ''): Promise<PurchaseOrder> {
    const { uuid, defaultContractId, defaultPurchaseOrderCheckedStatus } = this.companies.currentCompany()!;
    const contract = defaultContractId && (await this.contracts.getOne(defaultContractId));
    return withChanges(new PurchaseOrder(), {
      companyUuid: uuid,
      checkedStatus: defaultPurchaseOrderCheckedStatus === DefaultCheckedStatus.yes,
      purchaseOrderNumber: reservedNumber,
      _originalPoNumber: reservedNumber,
      _isDirty: !!reservedNumber,
      ...(contract && {
        contractId: contract.uuid,
        contractNumber: contract.contractNumber,
        contractType: contract.contractType,
        siteReference: contract.siteReference,
      }),
      ...(contract && contract.siteReference && deliveryAddressOf(contract)),
    });
  }

  /** Adds or replaces a line. Other lines with its old or new cost item are checked against the estimate again. */
  async putLine(line: PurchaseOrderLine): Promise<void> {
    const former = this.current()!.allLines.find(({ uuid }) => uuid === line.uuid);
    this.edit(order => putLine(order, line));
    const order = this.current()!;
    const isOnSameItem = ({ itemReference }: PurchaseOrderLine) =>
      itemReference === line.itemReference || itemReference === former?.itemReference;
    const factsOf = await this.lineFacts.factsForAll(order, order.lines.filter(isOnSameItem));
    this.edit(({ uuid, lines }) => {
      if (uuid !== order.uuid) return;
      for (const each of lines.filter(isOnSameItem))
        Object.assign(each, checkIfLineExceedsEstimate(each, factsOf(each)));
    });
  }

  protected describe({ purchaseOrderNumber, note }: PurchaseOrder): DocumentDescription {
    return {
      kind: 'Purchase Order',
      title: purchaseOrderNumber || 'Purchase Order',
      note: { label: 'Purchase Order Note', text: note, limit: 25_000 },
      photosType: DocumentType.purchaseOrder,
    };
  }

  protected writeNote(order: PurchaseOrder, { note = order.note }: DocumentChanges): void {
    order.note = note;
  }

  protected override withDerivedValues(order: PurchaseOrder): PurchaseOrder {
    return checkOrderWithinLimit(order, this.companies.currentCompany());
  }

  protected async mayBeSaved(order: PurchaseOrder): Promise<boolean> {
    this.edit(draft => void (draft.purchaseOrderNumber = draft.purchaseOrderNumber.trim())); // could be only spaces
    const company = this.companies.currentCompany()!;
    const supplier = await this.suppliers.getOneByAccountReference(order.supplierAccountReference);
    if (this.findProblems(order, supplier).some(({ blocks }) => blocks === 'saving')) {
      this.toasts.error('Purchase Order Invalid', 'Please check all tabs for errors');
      return false;
    }
    const needsNumber =
      !order.purchaseOrderNumber && company.generatePurchaseOrderNumbers && !company.amendPurchaseOrderNumbers;
    return !needsNumber || this.fetchNumber();
  }

  private async fetchNumber(): Promise<boolean> {
    const agrees = await this.alerts.ask(
      'Purchase Order Number',
      html`To continue, we need to get the next Purchase Order Number from Brimley. <br /><br />
        Would you like to do this now?`,
      'Continue...',
    );
    const number = agrees && (await this.numbers.getNextPurchaseOrderNumber());
    if (!number) return false;
    this.edit(order => void (order.purchaseOrderNumber = number));
    return true;
  }

  protected tellSaved(order: PurchaseOrder): void {
    const gaps = this.findProblems(order).filter(({ field }) => shownAfterSaving.includes(field));
    if (gaps.length) this.toasts.warning('Saved, but...', linesAsHtml(gaps.map(({ text }) => text).join('\n'), 2));
    else this.toasts.success('All Done!', `Purchase Order ${order.purchaseOrderNumber} saved successfully`);
  }

  private findProblems(order: PurchaseOrder, supplier?: Supplier | null): OrderProblem[] {
    const approvalsAvailable = this.identities.mayUse('approvals');
    return findOrderProblems(order, { company: this.companies.currentCompany()!, approvalsAvailable, supplier });
  }

  protected override mayDiscard(order: PurchaseOrder): Promise<boolean> {
    const release = html`<br /><br />
      (We'll attempt to release the P/O Number first)`;
    const willRelease = this.companies.currentCompany()?.generatePurchaseOrderNumbers && hasReservedNumber(order);
    return super.mayDiscard(order, willRelease ? release : '');
  }

  protected override async discard(asOpened: PurchaseOrder): Promise<void> {
    await super.discard(asOpened);
    if (!this.companies.currentCompany()?.generatePurchaseOrderNumbers) return;
    // The order is closed even if its number can't be released.
    await this.numbers.releaseOrderNumberIfNeeded(asOpened).catch(this.toasts.reportError);
  }
}
