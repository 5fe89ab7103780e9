import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import { requiredError, type Problem } from '../../../components/mlo-problem-bar/problem';
import { html } from '../../../infrastructure/utils/html';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { findExcess } from '../../../services/reference/estimate-excess';
import type { PurchaseOrder } from '../order/purchase-order';
import { isDueBeforeOrdered, lacksEmailAddress } from '../order/purchase-order-rules';
import { supplierOf } from '../order/supplier-of';

/** The bar below an open order: what is missing, and whether the order will need approval. */
@Component({
  selector: 'mlo-purchase-order-validation-bar',
  imports: [MarloProblemBarComponent],
  template: '<mlo-problem-bar [problems]="problems()" />',
})
export class MarloPurchaseOrderValidationBarComponent {
  private readonly company = inject(MarloCompanyService).currentCompany;

  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly approvalsEnabled = input(false, { transform: booleanAttribute });
  /** Missing header fields are only named in `header` mode; in `lines` mode they just turn the bar red. */
  readonly mode = input.required<'header' | 'lines'>();
  private readonly supplier = supplierOf(this.purchaseOrder);

  /** Uses one colour for all problems: an order with missing data can't be sent, even if the rest could be approved. */
  protected readonly problems = computed(() => {
    const problems = [...this.excesses(), ...this.gaps()];
    const color = problems.some(problem => problem.color === 'danger') ? 'danger' : 'warning';
    return problems.map(({ text }) => ({ text, color }) satisfies Problem);
  });

  private excesses(): Problem[] {
    const order = this.purchaseOrder();
    const company = this.company();
    const approval = this.approvalsEnabled() ? ' so will need approval' : '';
    const excesses: Problem[] = [];
    if (order._isOverLimit)
      excesses.push({ text: `This Order exceeds your authorisation limit${approval}`, color: 'warning' });
    if (company && order.lines.some(line => Object.values(findExcess(line, company)).some(Boolean)))
      excesses.push({
        text: `This Order exceeds its original estimate${approval}`,
        color: approval ? 'warning' : 'danger',
      });
    return excesses;
  }

  private gaps(): Problem[] {
    const { lines } = this.purchaseOrder();
    const gaps = lines.length ? [] : [requiredError('At least one Line')];
    if (lines.some(line => line._needsAttention))
      gaps.push({ text: html`<strong>At least one Line</strong> requires attention`, color: 'danger' });
    const ofHeader = this.gapsOfHeader();
    if (this.mode() === 'header') return [...gaps, ...ofHeader];
    return ofHeader.length ? [...gaps, { text: '', color: 'danger' }] : gaps;
  }

  private gapsOfHeader(): Problem[] {
    const order = this.purchaseOrder();
    const gaps: Problem[] = [];
    if (isDueBeforeOrdered(order))
      gaps.push({
        text: html`<strong>Due Date</strong> cannot be before <strong>Order Date</strong>`,
        color: 'danger',
      });
    const supplier = this.supplier();
    if (supplier !== undefined && lacksEmailAddress(order, supplier))
      gaps.push({ text: html`<strong>Email Address</strong> is required to send email`, color: 'danger' });
    if (this.company()?.internalRefRequired && !order.internalReference) gaps.push(requiredError('Internal Reference'));
    if (!order.contractId) gaps.push(requiredError('Contract'));
    if (order.variationNumber === null) gaps.push(requiredError('Variation'));
    if (!order.supplierId) gaps.push(requiredError('Supplier'));
    return gaps;
  }
}
