import { immerable } from 'immer';

/** The user and device as the relay knows them, with the user's rights in the back office. */
export class Identity {
  static readonly [immerable] = true;
  accessToken = '';
  brimleyDisplayName = '';
  brimleyUserId = '';
  contractEnquiriesEnabled = false;
  customerBlocked = false;
  customerName = '';
  instanceDescription = '';
  instanceUri = '';
  mobileEnhancedSecurity = false;
  purchaseDeliveriesEnabled = false;
  purchaseOrdersEnabled = false;
  relayChannel = 0;
  timeSheetsEnabled = false;
  userId = '';
  customerNumber = '';
  instanceVersion = '';
  hasContinuousOnlineAccess = false;
  pushToken: string | null = null;
  pushNotificationsEnabled = false;
  lastNotificationPrompt = '';
  approvalsEnabled = false;
  diaryEnabled = false;
  opportunitiesEnabled = false;
  tasksEnabled = false;
}
