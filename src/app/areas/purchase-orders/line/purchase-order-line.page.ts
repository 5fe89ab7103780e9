import { Component, computed, inject, input, linkedSignal, type OnInit, signal } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonLabel,
  IonSpinner,
  IonTextarea,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloCharacterCountdownComponent } from '../../../components/mlo-character-countdown/mlo-character-countdown.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { asksBeforeOwnModalCloses, closesOwnModal } from '../../../components/own-modal';
import { withChanges } from '../../../infrastructure/utils/changes';
import { formatDate } from '../../../infrastructure/utils/dates';
import { html } from '../../../infrastructure/utils/html';
import { joined } from '../../../infrastructure/utils/one-at-a-time';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { findProblem, lineIsComplete } from '../order/purchase-order-line-checks';
import { getLineDescription, recalculate } from '../order/purchase-order-line-rules';
import { LineChoices } from './line-choices';
import { LineDetailsComponent } from './line-details.component';
import { LineProblemsComponent } from './line-problems.component';
import { LineTotalsComponent } from './line-totals.component';

/** Edits a draft of one line of an order and hands the finished line back; nothing when the user thinks better of it. */
@Component({
  selector: 'app-purchase-order-line',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonSpinner,
    IonTextarea,
    IonTitle,
    IonToolbar,
    LineDetailsComponent,
    LineProblemsComponent,
    LineTotalsComponent,
    MarloCharacterCountdownComponent,
    MarloIconComponent,
    MarloSegmentsComponent,
  ],
  providers: [LineChoices],
  templateUrl: './purchase-order-line.page.html',
  styles: `
    .text {
      max-width: 640px;
      margin: 0 auto;
      padding: 0 16px 16px;
    }
  `,
})
export class PurchaseOrderLinePage implements OnInit {
  private readonly alerts = inject(MarloAlertService);
  private readonly choices = inject(LineChoices);
  private readonly settings = inject(MarloAppService).appSettings;
  private readonly toasts = inject(MarloToastsService);
  private readonly close = closesOwnModal();

  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly line = input.required<PurchaseOrderLine>();

  protected readonly draft = linkedSignal(() => this.line());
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
  protected readonly isGuarded = inject(MarloPurchaseOrderService).guardsEstimates;
  /** A sent line is only closed. */
  protected readonly isValid = computed(
    () => this.purchaseOrder()._hasBeenSent || (!!this.facts() && lineIsComplete(this.draft())),
  );

  constructor() {
    asksBeforeOwnModalCloses(async () => this.draft() === this.line() || this.confirmDiscarding());
  }

  ngOnInit(): void {
    void this.choices.load(this.purchaseOrder(), this.line());
  }

  protected textChanged(text: string): void {
    this.draft.update(line => withChanges(line, { text }));
  }

  protected async cancelPrompt(): Promise<void> {
    if (await this.confirmDiscarding()) this.close();
  }

  protected done(): void {
    if (this.purchaseOrder()._hasBeenSent) {
      this.close();
      return;
    }
    const facts = this.facts()!;
    const line = recalculate(this.draft(), facts);
    const finished = withChanges(line, { description: getLineDescription(line, facts.itemReferences) });
    this.draft.set(finished);

    const problem = findProblem(finished, facts.company, this.isGuarded());
    if (problem?.isError) {
      this.toasts.error("Something's not right...", problem.text);
      return;
    }
    if (problem) this.toasts.warning('Line Added, but...', problem.text);
    this.close(withChanges(finished, { _isNew: false }));
  }

  /** Two ways out at once lead to one question. */
  private readonly confirmDiscarding = joined(() => {
    const [header, message] = this.line()._isNew
      ? ['Line Not Added', html`This Line has not yet been saved. <br /><br /> Discard it?`]
      : ['Unsaved Changes', html`You have unsaved changes. <br /><br /> Discard them?`];
    return this.alerts.ask(header, message, 'Discard', 'danger');
  });
}
