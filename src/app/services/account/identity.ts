import { immerable } from 'immer';
import { flag, type Kind, number, Table, text } from '../../infrastructure/database/table';
import type { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { TableName } from '../../infrastructure/enums/table-name';
import { unknownVersion } from './brimley-version';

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
  instanceVersion = unknownVersion;
  hasContinuousOnlineAccess = false;
  pushToken: string | null = null;
  /** Set by older versions of the app. Cleared when the user turns notifications off. */
  pushNotificationsEnabled = false;
  approvalsEnabled = false;
  diaryEnabled = false;
  opportunitiesEnabled = false;
  tasksEnabled = false;

  /**
   * Identifies the user and the installation, also after signing in again with a new token. Training data, for example,
   * is another installation. Documents for one must not be sent to the other.
   */
  get account(): string {
    const { userId, customerNumber, instanceUri } = this;
    return userId ? [userId, customerNumber, instanceUri].join(' ') : this.accessToken;
  }

  /** A new user, whose rights have not been downloaded yet. */
  static fromActivation(encryptedToken: string, reply: ActivationReply): Identity {
    return Object.assign(new Identity(), {
      accessToken: encryptedToken,
      userId: String(reply.UserId ?? ''),
      brimleyUserId: String(reply.UserId ?? ''),
      brimleyDisplayName: reply.UserLoginName ?? '',
      relayChannel: Number(reply.RelayChannel ?? 0),
      instanceUri: reply.InstanceURI ?? '',
      instanceDescription: reply.InstanceDescription ?? '',
      customerName: reply.CustomerName ?? '',
      customerNumber: String(reply.CustomerNumber ?? ''),
      customerBlocked: reply.CustomerBlocked === true,
    });
  }
}

/** The relay's answer to a device that signs in. */
export interface ActivationReply {
  StatusCode?: RelayResponseStatusCode;
  Token?: string;
  UserId?: string | number;
  UserLoginName?: string;
  RelayChannel?: number | string;
  InstanceURI?: string;
  InstanceDescription?: string;
  CustomerName?: string;
  CustomerNumber?: string | number;
  CustomerBlocked?: boolean;
}

/** The user's settings in the reply to a "who am I?" request. */
interface UserSettings {
  staffReference?: string | number | null;
  name?: string | null;
  purchaseOrdersEnabled?: boolean | null;
  timeSheetsEnabled?: boolean | null;
  purchaseDeliveriesEnabled?: boolean | null;
  mobileEnhancedSecurity?: boolean | null;
  enquiriesEnabled?: boolean | null;
  diaryEnabled?: boolean | null;
  opportunitiesEnabled?: boolean | null;
  tasksEnabled?: boolean | null;
  authorisationsEnabled?: boolean | null;
  mobileHasContinuousOnlineAccess?: boolean | null;
}

export interface WhoAmIReply {
  statusCode?: RelayResponseStatusCode;
  statusMessage?: string;
  currentUserSettings?: UserSettings | null;
}

/** Missing rights are denied. Only deliveries are allowed, because old servers don't send that right. */
export function applyUserSettings(identity: Identity, settings: UserSettings): void {
  if (settings.staffReference != null) identity.brimleyUserId = String(settings.staffReference).toLowerCase();
  identity.brimleyDisplayName = settings.name ?? '';
  identity.purchaseOrdersEnabled = settings.purchaseOrdersEnabled ?? false;
  identity.timeSheetsEnabled = settings.timeSheetsEnabled ?? false;
  identity.purchaseDeliveriesEnabled = settings.purchaseDeliveriesEnabled ?? true;
  identity.mobileEnhancedSecurity = settings.mobileEnhancedSecurity ?? false;
  identity.contractEnquiriesEnabled = settings.enquiriesEnabled ?? false;
  identity.diaryEnabled = settings.diaryEnabled ?? false;
  identity.opportunitiesEnabled = settings.opportunitiesEnabled ?? false;
  identity.tasksEnabled = settings.tasksEnabled ?? false;
  identity.approvalsEnabled = settings.authorisationsEnabled ?? false;
  identity.hasContinuousOnlineAccess = settings.mobileHasContinuousOnlineAccess ?? false;
}

/** Null means that the version is not known yet: no features. An empty string enables all features. */
const version: Kind<string> = { read: value => (value === null ? undefined : String(value)), write: value => value };

/** A missing push token is stored as the empty text. */
const pushToken: Kind<string | null> = { read: value => (value ? String(value) : null), write: value => value ?? '' };

export const identityTable = new Table(
  TableName.identity,
  () => new Identity(),
  column => ({
    accessToken: column('accessToken', text),
    brimleyDisplayName: column('brimleyDisplayName', text),
    brimleyUserId: column('brimleyUserId', text),
    contractEnquiriesEnabled: column('contractEnquiriesEnabled', flag),
    customerBlocked: column('customerBlocked', flag),
    customerName: column('customerName', text),
    customerNumber: column('customerNumber', text),
    instanceDescription: column('instanceDescription', text),
    instanceUri: column('instanceUri', text),
    instanceVersion: column('instanceVersion', version),
    mobileEnhancedSecurity: column('mobileEnhancedSecurity', flag),
    purchaseDeliveriesEnabled: column('purchaseDeliveriesEnabled', flag),
    purchaseOrdersEnabled: column('purchaseOrdersEnabled', flag),
    relayChannel: column('relayChannel', number),
    timeSheetsEnabled: column('timeSheetsEnabled', flag),
    userId: column('userId', text),
    hasContinuousOnlineAccess: column('hasContinuousOnlineAccess', flag),
    pushToken: column('pushToken', pushToken),
    pushNotificationsEnabled: column('pushNotificationsEnabled', flag),
    approvalsEnabled: column('approvalsEnabled', flag),
    diaryEnabled: column('diaryEnabled', flag),
    opportunitiesEnabled: column('opportunitiesEnabled', flag),
    tasksEnabled: column('tasksEnabled', flag),
  }),
);
