import { inject, Injector, Service } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import type { ApprovalActionType } from '../../infrastructure/enums/approvals';
import { MarloNotificationType } from '../../infrastructure/enums/notifications';
import { oneAfterAnother } from '../../infrastructure/utils/concurrency';
import { html } from '../../infrastructure/utils/html';
import { MarloAccessService } from '../account/marlo-access.service';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloAppService } from '../app/marlo-app.service';
import { PageLock } from '../app/page-lock';
import { StartUp } from '../app/start-up';
import { MarloAlertService } from '../overlays/marlo-alert.service';
import { MarloModalService } from '../overlays/marlo-modal.service';
import { MarloPlainToastService } from '../overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { idIn, type NotificationData, textIn } from './notification-data';

/** Opens the page that a tapped notification refers to, in the right company. */
@Service()
export class NotificationNavigator {
  private readonly access = inject(MarloAccessService);
  private readonly alerts = inject(MarloAlertService);
  private readonly app = inject(MarloAppService);
  private readonly companies = inject(MarloCompanyService);
  private readonly identities = inject(MarloIdentityService);
  private readonly injector = inject(Injector);
  private readonly modals = inject(MarloModalService);
  private readonly navigation = inject(NavController);
  private readonly pageLock = inject(PageLock);
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly router = inject(Router);
  private readonly startUp = inject(StartUp);
  private readonly toasts = inject(MarloToastsService);
  private readonly enqueue = oneAfterAnother();

  openApproval(action: ApprovalActionType, data: NotificationData): Promise<void> {
    return this.lead(data, async () => {
      await this.navigation.navigateForward('/approvals');
      this.app.queueApprovalNotificationAction(action, data);
    });
  }

  openDiary(data: NotificationData): Promise<void> {
    return this.lead(data, async () => {
      await this.navigation.navigateForward('/diary');
      if (isAbout(data, MarloNotificationType.diaryEntryAmended))
        this.app.diaryIdFromNotification.set(idIn(data, 'DiaryID'));
    });
  }

  openOpportunity(data: NotificationData): Promise<void> {
    return this.lead(data, async () => {
      await this.navigation.navigateForward('/opportunities');
      if (isAbout(data, MarloNotificationType.opportunityAmended))
        this.app.opportunityIdFromNotification.set(idIn(data, 'OpporID'));
    });
  }

  /** A deleted task leaves nothing to open. */
  openTask(data: NotificationData): Promise<void> {
    if (!isAbout(data, MarloNotificationType.taskAmended)) return this.lead(data);
    return this.lead(data, async () => {
      const { MarloTasksUtilsService } = await import('../../areas/tasks/parent/marlo-tasks-utils.service');
      const taskLists = this.injector.get(MarloTasksUtilsService);
      // Not awaited: looking for the list can take minutes, and the next notification must not wait for that.
      void taskLists.openTaskListById(idIn(data, 'TaskListID') ?? 0, idIn(data, 'TaskID') ?? undefined);
    });
  }

  /** Goes to the home page first, as if the user had used the menu. A second tap waits for the first. */
  private lead(data: NotificationData, open?: () => Promise<void>): Promise<void> {
    return this.enqueue(async () => {
      if ((await this.goHome()) && (await this.enterCompany(data, !!open))) await open?.();
    });
  }

  /** Returns false if the user keeps unsaved changes, or is locked out. The home page shows the reason for the lock. */
  private async goHome(): Promise<boolean> {
    if (!(await this.leavePage())) {
      await this.plainToasts.show('The notification was not opened', { color: 'medium' });
      return false;
    }
    await this.startUp.whenReady();
    return !!this.identities.accessTokenIsValid() && !!this.companies.currentCompany() && this.access.isOpen();
  }

  /** Also returns false, without asking, if the page can't be left at the moment. */
  private async leavePage(): Promise<boolean> {
    if (this.pageLock.isLocked()) return false;
    const fields = [...document.querySelectorAll<HTMLInputElement>('ion-alert .alert-input')];
    if (fields.some(({ value }) => value) && !(await this.alerts.askToLeaveField())) return false;
    // Any other open question counts as declined. It might refer to another company than the one that becomes current.
    // Awaited, because a dialog refuses to close while its list of actions is open.
    const overlays = document.querySelectorAll<HTMLIonAlertElement>(
      'ion-alert, ion-action-sheet, ion-popover, ion-loading',
    );
    await Promise.all([...overlays].map(overlay => overlay.dismiss()));
    if (!(await this.modals.dismissAll())) return false;
    await this.navigation.navigateRoot('/home');
    return this.router.url.startsWith('/home');
  }

  /** Switches to the notification's company, unless the user will stay on the home page. */
  private async enterCompany(data: NotificationData, opensPage: boolean): Promise<boolean> {
    const id = textIn(data, 'CompanyID');
    const own = this.companies.currentCompany()!;
    if (!id || id === String(own.id)) return true;
    const company = this.companies.companies().find(known => String(known.id) === id);
    if (!company) {
      this.toasts.error('Unknown Company', 'The notification you tapped refers to an unknown dataset');
      return false;
    }
    if (!opensPage) return true;
    await this.goTo(company.id);
    if (this.access.isOpen()) return true;
    await this.goTo(own.id);
    this.toasts.error('Account Locked', html`Your account appears to be locked in <strong>${company.name}</strong>.`);
    return false;
  }

  private async goTo(companyId: number): Promise<void> {
    this.companies.setCurrentCompanyById(companyId);
    await this.identities.findEmployee(); // the user's account can be on hold in one company only
  }
}

function isAbout(data: NotificationData, type: MarloNotificationType): boolean {
  return textIn(data, 'mloType') === type;
}
