import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { OneSignalPlugin, OSNotification } from '@onesignal/capacitor-plugin';
import { listenToPracticePush } from './practice-push';
import type { PushListener, PushNotification, PushService, PushState, PushSubscription } from './push-service';

/** Notifications from the back office, which reach the device also when the app is closed. */
@Service()
export class Push implements PushService {
  private service?: PushService;

  /** Phones get no notifications if `applicationId` is empty. */
  async setUp(applicationId: string, listener: PushListener): Promise<void> {
    if (!Capacitor.isNativePlatform()) this.service = listenToPracticePush(listener);
    else if (applicationId) this.service = await PhonePush.setUp(applicationId, listener);
  }

  async enable(): Promise<void> {
    await this.service?.enable();
  }

  async disable(): Promise<void> {
    await this.service?.disable();
  }

  async state(): Promise<PushState> {
    return (await this.service?.state()) ?? none;
  }
}

const none: PushState = { hasPermission: false, isDisabled: true, isSubscribed: false, subscriberId: null };

/** The log level for warnings. Information would include the subscriber's id. */
const warnings = 3;
const noAlerts = 0;
/** How often, and at what interval in milliseconds, to check whether the push service has registered the device. */
const registrationSteps = 20;
const registrationStep = 500;

class PhonePush implements PushService {
  static async setUp(applicationId: string, listener: PushListener): Promise<PhonePush> {
    const { default: plugin } = await import('@onesignal/capacitor-plugin');
    plugin.Debug.setLogLevel(warnings);
    plugin.Debug.setAlertLevel(noAlerts);
    plugin.User.pushSubscription.addEventListener('change', ({ previous, current }) =>
      listener.subscriptionChanged(subscriptionOf(previous), subscriptionOf(current)),
    );
    plugin.Notifications.addEventListener('foregroundWillDisplay', event => {
      event.preventDefault(); // or the system would show it as well
      listener.received(notificationOf(event.getNotification()));
    });
    plugin.Notifications.addEventListener('click', ({ notification, result }) =>
      listener.tapped(notificationOf(notification), result.actionId || undefined),
    );
    await plugin.initialize(applicationId);
    plugin.Location.setShared(false);
    return new PhonePush(plugin);
  }

  private constructor(private readonly plugin: OneSignalPlugin) {}

  async enable(): Promise<void> {
    const { Notifications, User } = this.plugin;
    if (!(await Notifications.requestPermission())) return;
    await User.pushSubscription.optIn();
    for (let step = 0; step < registrationSteps && !(await User.pushSubscription.getIdAsync()); step++)
      await new Promise(resolve => setTimeout(resolve, registrationStep));
  }

  disable(): Promise<void> {
    return this.plugin.User.pushSubscription.optOut();
  }

  async state(): Promise<PushState> {
    const { Notifications, User } = this.plugin;
    const [hasPermission, optedIn, id] = await Promise.all([
      Notifications.hasPermission(),
      User.pushSubscription.getOptedInAsync(),
      User.pushSubscription.getIdAsync(),
    ]);
    return { hasPermission, isDisabled: !optedIn, ...subscriptionOf({ optedIn, id }) };
  }
}

function subscriptionOf({ optedIn, id }: { optedIn: boolean; id?: string | null }): PushSubscription {
  return { isSubscribed: optedIn && !!id, subscriberId: id || null };
}

/** Neither platform guarantees any of these fields. */
function notificationOf({ title, body, additionalData, actionButtons }: Partial<OSNotification>): PushNotification {
  return {
    title,
    body: body ?? '',
    additionalData: additionalData as PushNotification['additionalData'],
    actionButtons: actionButtons as PushNotification['actionButtons'],
  };
}
