import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import { isRequired, type Problem } from '../../../components/mlo-problem-bar/problem';
import { html } from '../../../infrastructure/utils/html';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { findExcess } from '../../../services/reference/estimate-excess';
import type { PurchaseOrder } from '../order/purchase-order';
import { isDueBeforeOrdered, lacksEmailAddress } from '../order/purchase-order-rules';
import { supplierOf } from '../order/supplier-of';

/** Tells at the foot of an open order what it still lacks, and when it will need approval. */
@Component({
  selector: 'mlo-purchase-order-validation-bar',
  imports: [MarloProblemBarComponent],
  template: '<mlo-problem-bar [problems]="problems()" />',
})
export class MarloPurchaseOrderValidationBarComponent {
  private readonly company = inject(MarloCompanyService).currentCompany;

  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly approvalsEnabled = input(false, { transform: booleanAttribute });
  /** Only the header tells what the header lacks; the other tabs just show that there is something. */
  readonly mode = input.required<'header' | 'lines'>();
  private readonly supplier = supplierOf(this.purchaseOrder);

  /** All in one colour: an order that lacks something can't be sent, whatever could be approved. */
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
    const gaps = lines.length ? [] : [isRequired('At least one Line')];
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
    if (this.company()?.internalRefRequired && !order.internalReference) gaps.push(isRequired('Internal Reference'));
    if (!order.contractId) gaps.push(isRequired('Contract'));
    if (order.variationNumber === null) gaps.push(isRequired('Variation'));
    if (!order.supplierId) gaps.push(isRequired('Supplier'));
    return gaps;
  }
}
