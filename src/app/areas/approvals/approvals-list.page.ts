import { Component, computed, effect, inject, type OnInit, signal, untracked, viewChild } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  type IonItemSliding,
  IonSpinner,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloActionPickerService } from '../../components/mlo-action-picker/marlo-action-picker.service';
import { MarloFilterComponent } from '../../components/mlo-filter.component';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { ApprovalAction, ApprovalActionType, ApprovalFilterOption } from '../../infrastructure/enums/approvals';
import { ifSlow } from '../../infrastructure/utils/concurrency';
import { html } from '../../infrastructure/utils/html';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloAppService, type OutstandingApprovalAction } from '../../services/app/marlo-app.service';
import { textIn } from '../../services/notifications/notification-data';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { PickListItem } from '../../services/reference/pick-list-item';
import { ApprovalActions } from './actions/approval-actions';
import { ApprovalRowComponent } from './approval-row.component';
import type { Approval } from './document/approval';
import { passesFilter } from './document/approval-chain';
import { MarloApprovalsService } from './document/marlo-approvals.service';
import { findNotified } from './notified-document';

/** The documents of the current company that wait for somebody's approval. */
@Component({
  selector: 'app-approvals-list',
  imports: [
    ApprovalRowComponent,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloFilterComponent,
    MarloListComponent,
  ],
  templateUrl: './approvals-list.page.html',
})
export class ApprovalsListPage implements OnInit {
  private readonly actions = inject(ApprovalActions);
  private readonly alerts = inject(MarloAlertService);
  private readonly app = inject(MarloAppService);
  private readonly companies = inject(MarloCompanyService);
  private readonly identities = inject(MarloIdentityService);
  private readonly loader = inject(MarloLoaderService);
  private readonly picker = inject(MarloActionPickerService);
  private readonly service = inject(MarloApprovalsService);
  private readonly toasts = inject(MarloToastsService);
  private readonly list = viewChild.required(MarloListComponent);

  protected readonly filterOptions = [
    new PickListItem(ApprovalFilterOption.all, 'All Documents', 'Full document list'),
    new PickListItem(ApprovalFilterOption.mine, 'My Documents', 'Documents you submitted for approval'),
    new PickListItem(ApprovalFilterOption.waiting, 'Waiting For Me', 'Documents waiting on your action'),
  ];
  protected readonly filter = signal<ApprovalFilterOption>(ApprovalFilterOption.all);

  protected readonly approvals = new ListRows<Approval>();
  /** The list has been downloaded since the page was opened. */
  private readonly hasList = signal(false);
  protected readonly isPolling = signal(true);

  protected readonly filteredDocuments = computed(() => {
    const userId = this.identities.identity()?.brimleyUserId;
    return this.approvals
      .all()
      ?.filter(approval => !this.service.isDeleted(approval) && passesFilter(approval, this.filter(), userId));
  });

  protected readonly emptyText = computed(() => {
    if (!this.hasList() && !this.approvals.all()?.length) return 'The last download has failed';
    return this.filter() === ApprovalFilterOption.all ? 'No outstanding documents' : 'No matching documents';
  });

  constructor() {
    effect(() => {
      const action = this.app.outstandingApprovalAction();
      if (action && this.hasList()) untracked(() => void this.performOutstandingActions(action));
    });
  }

  ngOnInit(): void {
    void this.start();
  }

  private async start(): Promise<void> {
    await ifSlow(this.pollServer(), () => this.showStored());
    this.isPolling.set(false);
    this.list().nudgeFirstRow();
  }

  /** Shows the stored list even if the download fails: on site there may be no connection. */
  protected readonly pollServer = async (): Promise<void> => {
    const isNew = await this.service.getListFromServer();
    await this.approvals.load(() => this.service.getAll());
    if (isNew && !this.approvals.haveFailed()) this.hasList.set(true);
  };

  private async showStored(): Promise<void> {
    const stored = await this.service.getAll();
    if (stored.length) this.approvals.all.set(stored);
  }

  protected async approvalTapped(approval: Approval): Promise<void> {
    const groups = await this.actions.createActionGroupsForApproval(approval);
    await this.picker.choose(groups, approval.documentNumber);
  }

  protected async promptRemove(approval: Approval, row: IonItemSliding): Promise<void> {
    await row.close();
    const agrees = await this.alerts.ask(
      'Remove Local Copy',
      html`Are you sure you want to remove this item from your ${this.app.deviceDescription}?<br /><br />It may be
        downloaded again next time the list is refreshed.`,
      'Remove',
      'danger',
    );
    if (!agrees) return;
    try {
      await this.service.deleteOne(approval);
    } catch (error) {
      this.toasts.reportError(error);
      return;
    }
    this.toasts.success('Done', 'Approval Item removed successfully');
  }

  /** Performs the action that the user tapped on a notification. */
  private async performOutstandingActions({ actionType, additionalData }: OutstandingApprovalAction): Promise<void> {
    this.app.outstandingApprovalAction.set(null);
    const companyId = textIn(additionalData, 'CompanyID');
    const isHere = !companyId || companyId === String(this.companies.currentCompany()?.id);
    // Documents that the filter hides count too.
    const { documents, isExact } = findNotified(isHere ? this.approvals.all()! : [], additionalData);
    const [approval, another] = documents;
    if (!approval) {
      this.toasts.error('Not Found', "Couldn't find an Approval Record for the Notification you tapped");
      return;
    }
    if (another) {
      const reason = `There is more than one document with the number ${approval.documentNumber}.`;
      this.toasts.info('Which Document?', `${reason} Please choose it in the list.`);
      return;
    }
    switch (isExact ? actionType : ApprovalActionType.open) {
      case ApprovalActionType.approve:
        return this.actions.confirmAction(ApprovalAction.approve, approval);
      case ApprovalActionType.reject:
        return this.actions.confirmAction(ApprovalAction.reject, approval);
      case ApprovalActionType.open:
        return this.loader.during('Downloading Document...', () => this.service.downloadAndOpen(approval));
    }
  }
}
