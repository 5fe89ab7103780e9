import { Component, computed, ElementRef, inject, input } from '@angular/core';
import type { ApprovalErrorMode } from '../../../infrastructure/enums/approvals';
import type { ApprovalDocumentLine } from '../document/approval-document-line';
import { explainBudget } from './budget-checks';

/** Explains why a value of a line is marked as over budget. */
@Component({
  selector: 'mlo-approval-error',
  template: `
    @let why = explanation();
    <h2 class="mlo-dialog-title">{{ why.title }}</h2>
    <p class="description">{{ line().description }}</p>
    <dl>
      <div>
        <dt>This<small>{{ why.thisDetail }}</small></dt>
        <dd>{{ why.thisValue }}</dd>
      </div>
      <div>
        <dt>Expected<small>{{ why.expectedDetail }}</small></dt>
        <dd>{{ why.expectedValue }}</dd>
      </div>
      @if (why.totalValue !== undefined) {
        <div class="total">
          <dt>Total To Date<small>{{ why.totalDetail }}</small></dt>
          <dd>{{ why.totalValue }}</dd>
        </div>
      }
    </dl>
    @if (why.exception) {
      <p class="exception">{{ why.exception }}</p>
    }
    <div class="alert-buttons"><button type="button" (click)="dismiss()">Close</button></div>
  `,
  styleUrl: './mlo-approval-error.component.css',
})
export class MarloApprovalErrorComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly line = input.required<ApprovalDocumentLine>();
  readonly mode = input.required<ApprovalErrorMode>();
  readonly transactionType = input.required<string>();

  protected readonly explanation = computed(() => explainBudget(this.line(), this.mode(), this.transactionType()));

  protected dismiss(): void {
    void this.host.closest('ion-popover')?.dismiss();
  }
}
