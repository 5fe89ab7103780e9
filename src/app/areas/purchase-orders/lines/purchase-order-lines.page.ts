import { CurrencyPipe, DecimalPipe } from '@angular/common';
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import {
  IonButton,
  IonContent,
  IonFooter,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonText,
  IonToolbar,
} from '@ionic/angular';
import { MarloDocumentHeaderComponent } from '../../../components/mlo-document-header/mlo-document-header.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { UserContexts } from '../../../services/account/user-context';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { PurchaseOrderLinePage } from '../line/purchase-order-line.page';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import { findOrderProblems } from '../order/order-problems';
import { type PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { estimateWarnings } from '../order/purchase-order-line-checks';
import { lineNeedsAttention } from '../order/purchase-order-rules';
import { MarloPurchaseOrderSummaryComponent } from './mlo-purchase-order-summary.component';
import { MarloPurchaseOrderValidationBarComponent } from './mlo-purchase-order-validation-bar.component';

@Component({
  selector: 'app-purchase-order-lines',
  imports: [
    CurrencyPipe,
    DecimalPipe,
    IonButton,
    IonContent,
    IonFooter,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonText,
    IonToolbar,
    MarloDocumentHeaderComponent,
    MarloIconComponent,
    MarloListComponent,
    MarloPurchaseOrderSummaryComponent,
    MarloPurchaseOrderValidationBarComponent,
    MarloSegmentsComponent,
  ],
  templateUrl: './purchase-order-lines.page.html',
  styleUrl: './purchase-order-lines.page.css',
})
export class PurchaseOrderLinesPage {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly modals = inject(MarloModalService);
  private readonly orders = inject(MarloPurchaseOrderService);
  private readonly suppliers = inject(MarloSupplierService);
  private readonly toasts = inject(MarloToastsService);
  private readonly isSamePage = inject(UserContexts).capture().isSamePage;
  private readonly once = skipWhileBusy();
  private readonly list = viewChild(MarloListComponent);

  protected readonly abs = Math.abs;
  protected readonly purchaseOrder = this.orders.currentPurchaseOrder;
  protected readonly showSegment = signal<'lines' | 'summary'>('lines');
  protected readonly segments = [
    { value: 'lines', text: 'Lines' },
    { value: 'summary', text: 'Summary' },
  ] as const;
  protected readonly rows = computed(() =>
    this.purchaseOrder()?.lines.map(line => ({
      line,
      needsAttention: lineNeedsAttention(line, this.companies.currentCompany()!),
      messages: this.messagesOf(line),
    })),
  );

  /** Leaves out estimate warnings where approvals are available: the bar below the lines covers them. */
  private messagesOf(line: PurchaseOrderLine): { text: string; icon: string; color: string }[] {
    const warnings = this.orders.checksEstimates()
      ? estimateWarnings(line, this.companies.currentCompany()!, true)
      : [];
    return [
      ...(line._needsAttention ? [{ text: 'Line Needs Attention', icon: 'alert-circle', color: 'danger' }] : []),
      ...warnings.map(warning => ({ ...warning, icon: warning.color === 'danger' ? 'alert' : 'warning' })),
    ];
  }

  protected addLine(): Promise<void> {
    return this.once(async () => {
      const line = await this.newLine(this.purchaseOrder()!);
      if (!line || !this.isSamePage()) return; // the back key may have closed the order meanwhile
      if (await this.edit(line)) this.list()?.showRow(line.uuid);
    });
  }

  protected openLine(line: PurchaseOrderLine): Promise<void> {
    return this.once(async () => void (await this.edit(line)));
  }

  /** Opens the editor. Returns whether the user has closed it with "Done". */
  private async edit(line: PurchaseOrderLine): Promise<boolean> {
    const props = { purchaseOrder: this.purchaseOrder(), line };
    const finished = await this.modals.show<PurchaseOrderLine>(PurchaseOrderLinePage, props);
    if (finished) await this.orders.putLine(finished);
    return !!finished;
  }

  /** Creates a line, or shows an error if the header lacks a contract, variation, supplier or due date. */
  private async newLine(order: PurchaseOrder): Promise<PurchaseOrderLine | undefined> {
    const contract = await this.contracts.getOne(order.contractId);
    const problems = findOrderProblems(order, {
      company: this.companies.currentCompany()!,
      approvalsAvailable: false,
    });
    const missing = (['Variation', 'Supplier', 'Due Date'] as const).find(name =>
      problems.some(({ field }) => field === name),
    );
    if (!contract) return this.refuse('Contract');
    if (missing) return this.refuse(missing);
    const supplier = contract.subContractorsVatCodeFromPurchaseLedger
      ? await this.suppliers.getOneByBrimleyId(order.supplierId)
      : null;
    return withChanges(new PurchaseOrderLine(), {
      purchaseOrderUuid: order.uuid,
      contractId: contract.uuid,
      contractNumber: contract.contractNumber,
      contractType: contract.contractType,
      variationNumber: order.variationNumber,
      dueDate: order.dueDate,
      ...(supplier && { vatCode: supplier.defaultVatCode, _vatCodeTakenFromSupplier: true }),
    });
  }

  private refuse(missing: string): undefined {
    const request = `Please ${missing === 'Due Date' ? 'enter' : 'choose'} a ${missing}`;
    this.toasts.error(`No ${missing}`, html`${request} <br /><br />(<em>P/Order tab -&gt; Details section</em>)`);
  }

  protected async deletePrompt(line: PurchaseOrderLine, row: IonItemSliding): Promise<void> {
    await row.close();
    const mayRemove = await this.alerts.ask(
      'Remove Line?',
      html`Are you sure you want to mark this line for deletion? <br /> <br /><br />(It won't actually be deleted until
        you <strong>Save</strong> your changes)`,
      'Remove',
      'danger',
    );
    if (mayRemove) await this.orders.putLine(withChanges(line, { isDeleted: true }));
  }
}
