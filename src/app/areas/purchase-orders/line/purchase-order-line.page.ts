import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { IonContent, IonSpinner, IonToolbar } from '@ionic/angular';
import { dialogDraft } from '../../../components/dialog-draft';
import { MarloCountedTextComponent } from '../../../components/mlo-counted-text.component';
import { MarloLineHeaderComponent } from '../../../components/mlo-line-header.component';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { withChanges } from '../../../infrastructure/utils/changes';
import { formatDate } from '../../../infrastructure/utils/dates';
import { html } from '../../../infrastructure/utils/html';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { findProblem, lineIsComplete } from '../order/purchase-order-line-checks';
import { getLineDescription, withTotals } from '../order/purchase-order-line-rules';
import { LineChoices } from './line-choices';
import { LineDetailsComponent } from './line-details.component';
import { LineProblemsComponent } from './line-problems.component';
import { LineTotalsComponent } from './line-totals.component';

/** Dialog to edit an order line. Returns the finished line, or nothing if the user cancels. */
@Component({
  selector: 'app-purchase-order-line',
  imports: [
    IonContent,
    IonSpinner,
    IonToolbar,
    LineDetailsComponent,
    LineProblemsComponent,
    LineTotalsComponent,
    MarloCountedTextComponent,
    MarloLineHeaderComponent,
    MarloSegmentsComponent,
  ],
  providers: [LineChoices],
  templateUrl: './purchase-order-line.page.html',
})
export class PurchaseOrderLinePage implements OnInit {
  private readonly choices = inject(LineChoices);
  private readonly settings = inject(MarloAppService).appSettings;
  private readonly toasts = inject(MarloToastsService);

  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly line = input.required<PurchaseOrderLine>();

  protected readonly draft = dialogDraft(this.line, () =>
    this.line()._isNew
      ? { header: 'Line Not Added', message: html`This Line has not yet been saved. <br /><br /> Discard it?` }
      : { header: 'Unsaved Changes', message: html`You have unsaved changes. <br /><br /> Discard them?` },
  );
  protected readonly facts = this.choices.facts;
  protected readonly showSegment = signal<'details' | 'text' | 'quick'>('details');
  protected readonly segments = [
    { value: 'details', text: 'Details' },
    { value: 'text', text: 'Text' },
    { value: 'quick', text: 'Totals' },
  ] as const;

  protected readonly title = computed(
    () => formatDate(this.draft().dueDate, this.settings().dateDisplayFormat) || 'Line',
  );
  protected readonly checksEstimates = inject(MarloPurchaseOrderService).checksEstimates;
  protected readonly isComplete = computed(() => !!this.facts() && lineIsComplete(this.draft()));

  ngOnInit(): void {
    void this.choices.load(this.purchaseOrder(), this.draft);
  }

  protected textChanged(text: string): void {
    this.draft.update(line => withChanges(line, { text }));
  }

  protected done(): void {
    if (this.purchaseOrder()._hasBeenSent) {
      this.draft.done();
      return;
    }
    const facts = this.facts()!;
    const line = withTotals(this.draft(), facts);
    const finished = withChanges(line, { description: getLineDescription(line, facts.itemReferences) });
    this.draft.set(finished);

    const problem = findProblem(finished, facts.company, this.checksEstimates());
    if (problem?.isError) {
      this.toasts.error("Something's not right...", problem.text);
      return;
    }
    if (problem) this.toasts.warning('Line Added, but...', problem.text);
    this.draft.done(withChanges(finished, { _isNew: false }));
  }
}
