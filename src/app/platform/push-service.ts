export interface PushNotification {
  readonly title?: string;
  readonly body: string;
  /** Custom data that says what the notification is about. */
  readonly additionalData?: Readonly<Record<string, unknown>>;
  readonly actionButtons?: readonly { readonly id: string; readonly text: string }[];
}

export interface PushSubscription {
  /** Notifications reach the device. */
  readonly isSubscribed: boolean;
  /** The push service's id for this installation of the app; null until it is registered. */
  readonly subscriberId: string | null;
}

export interface PushState extends PushSubscription {
  /** The system lets the app show notifications. */
  readonly hasPermission: boolean;
  /** Notifications are turned off in the app. */
  readonly isDisabled: boolean;
}

export interface PushListener {
  subscriptionChanged(before: PushSubscription, after: PushSubscription): void;
  /** Called while the app is open. The app must show the notification itself. */
  received(notification: PushNotification): void;
  /** Called when the user taps a notification or one of its buttons. */
  tapped(notification: PushNotification, buttonId?: string): void;
}

export interface PushService {
  /** Asks the user for permission the first time, and waits for the answer. */
  enable(): Promise<void>;
  disable(): Promise<void>;
  state(): Promise<PushState>;
}
