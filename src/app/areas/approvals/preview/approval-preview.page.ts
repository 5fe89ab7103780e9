import { CurrencyPipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonSpinner,
  IonTabBar,
  IonTabButton,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloActionPickerService } from '../../../components/mlo-action-picker/marlo-action-picker.service';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { ApprovalDocumentSource } from '../../../infrastructure/enums/approvals';
import { TransactionTypes } from '../../../infrastructure/utils/document-types';
import { linesAsHtml } from '../../../infrastructure/utils/html';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { ApprovalActions } from '../actions/approval-actions';
import type { Approval } from '../document/approval';
import { MarloApprovalsService } from '../document/marlo-approvals.service';
import { ApprovalLineComponent } from './approval-line.component';

/** A document that waits for approval, with its lines and what the user can do with it. */
@Component({
  selector: 'app-approval-preview',
  imports: [
    ApprovalLineComponent,
    CurrencyPipe,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonSpinner,
    IonTabBar,
    IonTabButton,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloIconComponent,
    MarloListComponent,
    MloDatePipe,
  ],
  templateUrl: './approval-preview.page.html',
  styleUrl: './approval-preview.page.css',
})
export class ApprovalPreviewPage {
  private readonly actions = inject(ApprovalActions);
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly picker = inject(MarloActionPickerService);
  protected readonly approvals = inject(MarloApprovalsService);
  protected readonly settings = inject(MarloAppService).appSettings;

  readonly approval = input.required<Approval>();

  protected readonly docType = computed(() => TransactionTypes.getDescription(this.approval().transactionType));
  protected readonly hasOctoberFields = computed(() => this.companies.serverSupports('approvalsOctoberRethink'));
  protected readonly showRate = computed(() => this.approvals.showRate(this.approval()));
  /** If the back office doesn't support attachments, a tab bar shows the actions instead of the action picker. */
  protected readonly tabBarActions = computed(() =>
    this.companies.serverSupports('approvalFiles')
      ? undefined
      : this.actions.createApprovalActionGroup(this.approval(), true).actions,
  );

  private readonly contractNumbers = computed(() => [
    ...new Set(this.approval().details.map(({ contractNumber }) => contractNumber)),
  ]);
  protected readonly hasMultipleContracts = computed(() => this.contractNumbers().length > 1);
  protected readonly contractNumber = computed(
    () => this.contractNumbers().join(', ').trim() || this.approval().projectNumber || '(none)',
  );
  /** Undefined if the document has no retention. Only purchase invoices can have any. */
  protected readonly documentRetention = computed(() => {
    const { documentSource, details } = this.approval();
    return documentSource === ApprovalDocumentSource.purchaseInvoice
      ? details.find(({ lineRetention }) => lineRetention !== 0)?.documentRetention
      : undefined;
  });

  protected showDocumentNumber(): Promise<void> {
    return this.alerts.tell('Document Number', this.approval().documentNumber);
  }

  protected showContractNumbers(): Promise<void> {
    return this.alerts.tell('Contract Numbers', linesAsHtml(this.contractNumbers().join(',\n')));
  }

  protected async showActions(): Promise<void> {
    await this.picker.choose(await this.actions.createActionGroupsForApproval(this.approval(), true), 'Actions');
  }
}
