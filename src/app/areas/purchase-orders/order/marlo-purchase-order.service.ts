import { computed, inject, Service, signal } from '@angular/core';
import { produce } from 'immer';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { DocumentType } from '../../../infrastructure/enums/documents';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html, linesAsHtml } from '../../../infrastructure/utils/html';
import { joined } from '../../../infrastructure/utils/one-at-a-time';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import { MarloTabsService } from '../../../services/document/marlo-tabs.service';
import type { OpenDocument } from '../../../services/document/open-document';
import type { Photo } from '../../../services/document/photo';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { PurchaseOrder } from './purchase-order';
import { PurchaseOrderNumbers } from './purchase-order-numbers';
import {
  checkOrderWithinLimit,
  deliveryAddressOf,
  findGaps,
  hasReservedNumber,
  orderIsValid,
} from './purchase-order-rules';
import { PurchaseOrderStore } from './purchase-order-store';

interface OpenOrder {
  readonly order: PurchaseOrder;
  readonly photos: readonly Photo[];
  /** What comes back when the changes are discarded. */
  readonly asOpened: PurchaseOrder;
}

/** The order open in the document tabs. */
@Service()
export class MarloPurchaseOrderService {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly attachments = inject(MarloAttachmentService);
  private readonly approvalsAvailable = inject(MarloIdentityService).approvalsAvailable;
  private readonly suppliers = inject(MarloSupplierService);
  private readonly toasts = inject(MarloToastsService);
  private readonly tabs = inject(MarloTabsService);
  private readonly store = inject(PurchaseOrderStore);
  private readonly numbers = inject(PurchaseOrderNumbers);

  private readonly open = signal<OpenOrder | undefined>(undefined);
  /** Whether the order has been stored and may be left. */
  private storing?: Promise<boolean>;

  /** Stays after the tabs have been left, until the next order is opened. */
  readonly currentPurchaseOrder = computed(() => this.open()?.order);

  /** The user is to be warned of budgets, and nobody approves the order afterwards. */
  readonly guardsEstimates = computed(
    () => this.companies.showBudgetWarningsPurchaseOrders() && !this.approvalsAvailable(),
  );

  /** The open order as the tabs see it. */
  readonly document = computed<OpenDocument | undefined>(() => {
    const open = this.open();
    return (
      open && {
        uuid: open.order.uuid,
        kind: 'Purchase Order',
        title: open.order.purchaseOrderNumber || 'Purchase Order',
        note: { label: 'Purchase Order Note', text: open.order.note, limit: 25_000 },
        photos: open.photos,
        photosType: DocumentType.purchaseOrder,
        isSent: open.order._hasBeenSent,
        canSave: open.order._isDirty,
        hasChanges: open.order._isDirty,
        edit: ({ note, photos }) => {
          if (photos) this.replace({ photos });
          this.edit(order => void (order.note = note ?? order.note));
        },
        save: () => this.validateAndSave(),
        mayLeave: () => this.mayLeave(),
      }
    );
  });

  /** Makes the order the open one. Open the tabs only when this has succeeded. */
  async setCurrent(order: PurchaseOrder): Promise<void> {
    const [withLines, photos] = await Promise.all([
      this.store.withChildren(order),
      this.attachments.getKeysForDocument(order.uuid),
    ]);
    this.open.set({ order: withLines, photos, asOpened: withLines });
  }

  /**
   * A new order with the company's defaults, neither stored nor open. With a number that the back office has reserved for
   * it the order counts as changed: who leaves it without saving is asked, and the number released.
   */
  async create(reservedNumber = ''): Promise<PurchaseOrder> {
    const { uuid, defaultContractId, defaultPurchaseOrderCheckedStatus } = this.companies.currentCompany()!;
    const contract =
      defaultContractId && (await this.contracts.getOne(defaultContractId, { skipChildCollections: true }));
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

  /** Changes the open order and marks it as changed. */
  edit(change: (draft: PurchaseOrder) => void): void {
    const order = this.currentPurchaseOrder();
    if (!order) return;
    const edited = produce(order, draft => {
      change(draft);
      draft._isDirty = true;
    });
    this.replace({ order: checkOrderWithinLimit(edited, this.companies.currentCompany()) });
  }

  /** Stores the open order and leaves the tabs, or tells what keeps it from being saved. A second tap joins the first. */
  readonly validateAndSave = joined(() => this.saveAndLeave());

  /**
   * Whether the tabs may close: with changes the user is asked, and a number that nobody needs is released. Two ways out at
   * once lead to one question.
   */
  readonly mayLeave = joined(() => this.letGoOfChanges());

  private async saveAndLeave(): Promise<void> {
    this.storing = this.validateThenSave();
    if (await this.storing) await this.tabs.close();
  }

  private async validateThenSave(): Promise<boolean> {
    const order = this.currentPurchaseOrder()!;
    const company = this.companies.currentCompany()!;
    const supplier = await this.suppliers.getOneByAccountReference(order.supplierAccountReference);
    if (!orderIsValid(order, company, supplier)) {
      this.toasts.error('Purchase Order Invalid', 'Please check all tabs for errors');
      return false;
    }
    const needsNumber =
      !order.purchaseOrderNumber && company.generatePurchaseOrderNumbers && !company.amendPurchaseOrderNumbers;
    if (!needsNumber) return this.save(company);
    return (await this.fetchNumber()) && this.validateThenSave(); // as the order is by then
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

  private async save(company: Company): Promise<boolean> {
    const open = this.open()!;
    const order = checkOrderWithinLimit(open.order, company);
    const saved = await this.store.saveOne(order, open.photos).catch(() => null); // the database has told
    if (!saved) return false;

    // Who has typed on meanwhile keeps that, and stays.
    const isAsSaved = this.open() === open;
    this.replace({ order: isAsSaved ? saved : withChanges(this.open()!.order, { _isNew: false }), asOpened: saved });
    const gaps = findGaps(saved, company);
    if (gaps.length) this.toasts.warning('Saved, but...', linesAsHtml(gaps.join('\n'), 2));
    else this.toasts.success('All Done!', `Purchase Order ${saved.purchaseOrderNumber} saved successfully`);
    return isAsSaved;
  }

  private async letGoOfChanges(): Promise<boolean> {
    await this.storing?.catch(() => false); // once this succeeds there is nothing to ask about
    const open = this.open();
    if (!open?.order._isDirty) return true;
    if (!(await this.confirmDiscarding(open.order))) return false;
    await this.discard(open);
    return true;
  }

  private confirmDiscarding(order: PurchaseOrder): Promise<boolean> {
    const question = order._isNew
      ? html`This Purchase Order has not yet been saved.<br /><br />Delete it?`
      : html`Do you want to discard your changes?`;
    const release = html`<br /><br />
      (We'll attempt to release the P/O Number first)`;
    const willRelease = this.companies.currentCompany()?.generatePurchaseOrderNumbers && hasReservedNumber(order);
    return this.alerts.ask(
      order._isNew ? 'Delete Purchase Order?' : 'Unsaved Changes',
      html`${question}${willRelease ? release : ''}`,
      order._isNew ? 'Delete' : 'Discard',
      'danger',
    );
  }

  private async discard({ asOpened }: OpenOrder): Promise<void> {
    this.replace({ order: withChanges(asOpened, { _isDirty: false }) });
    if (!this.companies.currentCompany()?.generatePurchaseOrderNumbers) return;
    // Whatever becomes of the number: the user has left, and has been told.
    await this.numbers.releaseOrderNumberIfNeeded(asOpened).catch(() => undefined);
  }

  private replace(changes: Partial<OpenOrder>): void {
    this.open.update(open => open && { ...open, ...changes });
  }
}
