import { Component, computed, input } from '@angular/core';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import type { Problem } from '../../../components/mlo-problem-bar/problem';
import { type ProblemField, shownAfterSaving } from '../order/order-problems';
import { problemsOf } from '../order/problems-of';
import type { PurchaseOrder } from '../order/purchase-order';

const problemsOfLines: readonly ProblemField[] = ['Limit', 'Cost', 'Quantity', 'Lines', 'Cost Items'];

/** The bar below an open order: what is missing, and whether the order will need approval. */
@Component({
  selector: 'mlo-purchase-order-validation-bar',
  imports: [MarloProblemBarComponent],
  template: '<mlo-problem-bar [problems]="problems()" />',
})
export class MarloPurchaseOrderValidationBarComponent {
  readonly purchaseOrder = input.required<PurchaseOrder>();
  /** Problems of the header are only named in `header` mode; in `lines` mode they just turn the bar red. */
  readonly mode = input.required<'header' | 'lines'>();
  private readonly all = problemsOf(this.purchaseOrder);

  /** Uses one colour for all problems: an order with missing data can't be sent, even if the rest could be approved. */
  protected readonly problems = computed(() => {
    const problems = this.all().filter(({ field }) => !shownAfterSaving.includes(field));
    const color = problems.some(problem => problem.color === 'danger') ? 'danger' : 'warning';
    const isNamed = (field: ProblemField) => this.mode() === 'header' || problemsOfLines.includes(field);
    return problems.map(({ field, text }) => ({ text: isNamed(field) ? text : '', color }) satisfies Problem);
  });
}
