import { Component, computed, inject, input } from '@angular/core';
import { produce } from 'immer';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import type { Problem } from '../../../components/mlo-problem-bar/problem';
import { html } from '../../../infrastructure/utils/html';
import type { Company } from '../../../services/account/company';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { putLine } from '../order/purchase-order-changes';
import { estimateWarnings, findFieldProblems } from '../order/purchase-order-line-checks';
import { checkOrderWithinLimit } from '../order/purchase-order-rules';

/** The bar below the line editor: missing fields, and exceeded estimates or limits. */
@Component({
  selector: 'app-line-problems',
  imports: [MarloProblemBarComponent],
  template: '<mlo-problem-bar [problems]="problems()" />',
})
export class LineProblemsComponent {
  private readonly identities = inject(MarloIdentityService);

  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly line = input.required<PurchaseOrderLine>();
  readonly company = input.required<Company>();
  readonly checksEstimates = input.required<boolean>();

  protected readonly problems = computed<Problem[]>(() => {
    const faults = findFieldProblems(this.line()).map(({ field, text, hint }) => ({
      text: html`<strong>${field}</strong> ${text} <small>${hint}</small>`,
      color: 'danger' as const,
    }));
    const excesses = this.excesses();
    const mayBeApproved = this.identities.mayUse('approvals');
    const color = !mayBeApproved && excesses.some(excess => excess.color === 'danger') ? 'danger' : 'warning';
    const consequence = mayBeApproved ? 'so will need approval' : '';
    return [...faults, ...excesses.map(({ text }) => ({ text: `${text} ${consequence}`, color }) satisfies Problem)];
  });

  private excesses(): { text: string; color: string }[] {
    const limit = { text: 'This Order exceeds your authorisation limit', color: 'warning' };
    const withLine = produce(this.purchaseOrder(), order => putLine(order, this.line()));
    const { _isOverLimit } = checkOrderWithinLimit(withLine, this.company());
    return [...estimateWarnings(this.line(), this.company(), this.checksEstimates()), ...(_isOverLimit ? [limit] : [])];
  }
}
