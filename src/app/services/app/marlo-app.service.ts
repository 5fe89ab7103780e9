import { Service, signal } from '@angular/core';
import { AppSettings } from '../../infrastructure/classes/app-settings';
import type { PickListItem } from '../../infrastructure/classes/pick-list-item';
import type { ApprovalActionType } from '../../infrastructure/enums/approvals';

/** A tapped button of an approval notification, waiting for the approvals list. */
export interface OutstandingApprovalAction {
  actionType: ApprovalActionType;
  additionalData: Record<string, unknown>;
}

@Service()
export class MarloAppService {
  /** The home page shows only its spinner while this holds. */
  readonly isMasked = signal(true);
  readonly deviceDescription = signal('device');
  readonly devicePlatformDescription = signal('Android');
  readonly versionString = signal('0.0.1');
  readonly dateFormats = signal<readonly PickListItem[]>([]);
  readonly appSettings = signal(new AppSettings());
  /** Whether the back office has told its version in this run. */
  hasCheckedInstanceVersion = false;

  readonly diaryIdFromNotification = signal<number | null>(null);
  readonly opportunityIdFromNotification = signal<number | null>(null);
  readonly outstandingApprovalAction = signal<OutstandingApprovalAction | null>(null);

  /** Settled when the start-up under way has ended. */
  startUp: Promise<void> = Promise.resolve();

  init(): Promise<void> {
    throw new Error('Not built yet');
  }

  /** Changes the settings in memory; `saveAppSettings` keeps them. */
  editAppSettings(change: (draft: AppSettings) => void): void {
    throw new Error(`Not built yet: ${change.length}`);
  }

  saveAppSettings(): Promise<void> {
    throw new Error('Not built yet');
  }

  queueApprovalNotificationAction(actionType: ApprovalActionType, additionalData: Record<string, unknown>): void {
    this.outstandingApprovalAction.set({ actionType, additionalData });
  }
}
