import { inject, Service } from '@angular/core';
import { ApprovalActionType } from '../../infrastructure/enums/approvals';
import { MarloNotificationType } from '../../infrastructure/enums/notifications';
import { DocumentTypes } from '../../infrastructure/utils/document-types';
import { type Html, html } from '../../infrastructure/utils/html';
import type { PushNotification } from '../../platform/push-service';
import { type Answer, type ButtonColour, MarloAlertService } from '../overlays/marlo-alert.service';
import { MarloPlainToastService } from '../overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { type NotificationData, textIn } from './notification-data';
import { NotificationNavigator } from './notification-navigator';

const colours: Partial<Record<string, ButtonColour>> = {
  [ApprovalActionType.approve]: 'primary',
  [ApprovalActionType.reject]: 'danger',
  [ApprovalActionType.open]: 'secondary',
};

/** Shows notifications that arrive while the app is open, and responds to those that the user taps. */
@Service()
export class NotificationHandler {
  private readonly alerts = inject(MarloAlertService);
  private readonly navigator = inject(NotificationNavigator);
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly toasts = inject(MarloToastsService);

  received(notification: PushNotification): void {
    this.show(notification).catch(this.toasts.reportError);
  }

  tapped(notification: PushNotification, buttonId?: string): void {
    this.follow(notification, buttonId).catch(this.toasts.reportError);
  }

  private async show(notification: PushNotification): Promise<void> {
    const data = notification.additionalData ?? {};
    switch (textIn(data, 'mloType')) {
      case MarloNotificationType.test:
        return this.showTest(notification);
      case MarloNotificationType.approvals:
        return this.showApproval(notification, data);
      case MarloNotificationType.diaryEntryAmended:
      case MarloNotificationType.diaryEntryDeleted:
        return this.ask(notification, 'My Diary', 'Open Diary');
      case MarloNotificationType.opportunityAmended:
        return this.ask(notification, 'Opportunity', 'Open Opportunity');
      case MarloNotificationType.taskAmended:
        return this.ask(notification, 'Task', 'Open Task');
      case MarloNotificationType.opportunityDeleted:
        return this.alerts.tell('Opportunity', textOf(notification));
      case MarloNotificationType.taskDeleted:
        return this.alerts.tell('Task', textOf(notification));
      default:
        return this.showUnknown(notification);
    }
  }

  private async follow(notification: PushNotification, buttonId?: string): Promise<void> {
    const data = notification.additionalData ?? {};
    switch (textIn(data, 'mloType')) {
      case MarloNotificationType.test:
        if (buttonId)
          await this.alerts.tell('Notification Actioned', html`You tapped <strong>Action ${buttonId}</strong>.`);
        return;
      case MarloNotificationType.approvals:
        return this.navigator.openApproval((buttonId ?? ApprovalActionType.open) as ApprovalActionType, data);
      case MarloNotificationType.diaryEntryAmended:
      case MarloNotificationType.diaryEntryDeleted:
        return this.navigator.openDiary(data);
      case MarloNotificationType.opportunityDeleted:
      case MarloNotificationType.opportunityAmended:
        return this.navigator.openOpportunity(data);
      case MarloNotificationType.taskDeleted:
      case MarloNotificationType.taskAmended:
        return this.navigator.openTask(data);
      default:
        return this.showUnknown(notification);
    }
  }

  private async showTest(notification: PushNotification): Promise<void> {
    if (!notification.actionButtons?.length) {
      this.toasts.success('Notification Received', 'Push Notifications configured successfully.', 0);
      return;
    }
    await this.toasts.closeOverlays();
    const buttonId = await this.offerButtons(
      'Notification Received',
      html`The server sent a push notification!<br /><br />
        When you are using <em>Brimley</em> and receive a notification with actions, this is what you'll see.
        <br /><br />
        You can then choose an action to continue.`,
      notification,
    );
    if (buttonId) await this.follow(notification, buttonId);
  }

  private async showApproval(notification: PushNotification, data: NotificationData): Promise<void> {
    const [type, amount] = [textIn(data, 'TransactionType'), textIn(data, 'Amount')];
    const description = DocumentTypes.getDescription(DocumentTypes.resolve(type));
    const message = html`${notification.body}${type && html`<br /><br /><strong>Type: </strong> ${description}`}${
      amount && html`<br /><br /><strong>Amount: </strong> £${amount}`
    }`;
    const buttonId = await this.offerButtons('Approvals', message, notification, colours);
    if (buttonId) await this.follow(notification, buttonId);
  }

  /** Shows the notification's buttons. Returns the id of the tapped one. */
  private offerButtons(
    header: string,
    message: Html,
    { actionButtons = [] }: PushNotification,
    colours: Partial<Record<string, ButtonColour>> = {},
  ): Promise<string | undefined> {
    const answers = actionButtons.map(({ id, text }) => ({ value: id, text, color: colours[id] }));
    const dismiss: Answer<undefined> = { value: undefined, text: 'Dismiss', color: 'medium' };
    return this.alerts.offer<string | undefined>(header, message, [...answers, dismiss]);
  }

  private async ask(notification: PushNotification, header: string, open: string): Promise<void> {
    if (await this.alerts.ask(header, textOf(notification), open, undefined, 'Close')) await this.follow(notification);
  }

  private async showUnknown({ title, body }: PushNotification): Promise<void> {
    this.toasts.error(
      'Unknown Notification',
      'A notification was received, but was not understood. Please contact Support',
    );
    await this.plainToasts.show(body, { header: title || 'Notification', color: 'primary', duration: 0 });
  }
}

/** Removes a hint that only makes sense outside the app. */
function textOf({ body }: PushNotification): string {
  return body.replace(' Tap for more info', '');
}
