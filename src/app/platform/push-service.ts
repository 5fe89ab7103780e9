export interface PushNotification {
  readonly title?: string;
  readonly body: string;
  /** What it is about. */
  readonly additionalData?: Readonly<Record<string, unknown>>;
  readonly actionButtons?: readonly { readonly id: string; readonly text: string }[];
}

export interface PushSubscription {
  /** Notifications reach the device. */
  readonly isSubscribed: boolean;
  /** What the push service calls this installation of the app; none before it has been registered there. */
  readonly subscriberId: string | null;
}

export interface PushState extends PushSubscription {
  /** The system lets the app show notifications. */
  readonly hasPermission: boolean;
  /** The app itself has been told to do without. */
  readonly isDisabled: boolean;
}

export interface PushListener {
  subscriptionChanged(before: PushSubscription, after: PushSubscription): void;
  /** While the app is open: it shows the notification itself. */
  received(notification: PushNotification): void;
  /** By the notification itself, or one of its buttons. */
  tapped(notification: PushNotification, buttonId?: string): void;
}

export interface PushService {
  /** The first time this asks the user, and waits for the answer. */
  enable(): Promise<void>;
  disable(): Promise<void>;
  state(): Promise<PushState>;
}
