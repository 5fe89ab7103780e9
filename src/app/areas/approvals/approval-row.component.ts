import { formatCurrency } from '@angular/common';
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { IonChip, IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel, IonSpinner } from '@ionic/angular';
import { type Fact, MarloFactsComponent } from '../../components/mlo-facts/mlo-facts.component';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { formatDate } from '../../infrastructure/utils/dates';
import { TransactionTypes } from '../../infrastructure/utils/document-types';
import { readFigure } from '../../infrastructure/utils/money';
import { MarloAppService } from '../../services/app/marlo-app.service';
import type { Approval } from './document/approval';
import { hasRejections } from './document/approval-chain';
import { MarloApprovalsService } from './document/marlo-approvals.service';

/** A document in the list, with its number in a sticky bar. */
@Component({
  selector: 'app-approval-row',
  imports: [
    IonChip,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonSpinner,
    MarloFactsComponent,
    MarloIconComponent,
  ],
  templateUrl: './approval-row.component.html',
  styleUrl: './approval-row.component.css',
})
export class ApprovalRowComponent {
  private readonly approvals = inject(MarloApprovalsService);
  private readonly settings = inject(MarloAppService).appSettings;

  readonly approval = input.required<Approval>();
  readonly tapped = output();
  /** The user wants to remove the local copy. Emits the sliding row, which the receiver closes. */
  readonly removed = output<IonItemSliding>();

  protected readonly isBusy = computed(() => this.approvals.isBusy(this.approval()));
  protected readonly type = computed(() => TransactionTypes.getDescription(this.approval().transactionType));
  protected readonly isRejected = computed(() => hasRejections(this.approval()));
  /** The swipe options are only rendered once the row is touched or focused, since few rows are ever swiped. */
  protected readonly isTouched = signal(false);

  protected readonly facts = computed((): readonly Fact[] => {
    const approval = this.approval();
    const date = (value: string | null) => formatDate(value, this.settings().dateDisplayFormat);
    const total = approval.isCurrency
      ? formatCurrency(readFigure(approval.documentTotal) || 0, 'en-US', '£')
      : approval.documentTotal;
    return [
      ['Date', date(approval.documentDate) || '-', 'whole'],
      ['Due', date(approval.dueDate), 'whole'],
      ['Submitted On', date(approval.dateCreated), 'whole'],
      ['Internal Ref', approval.internalReference || '(none)'],
      ['Submitted By', approval.submitterUserID || '(none)'],
      ...(this.approvals.showRate(approval) ? [['Total', total, 'title'] as const] : []),
    ];
  });
}
