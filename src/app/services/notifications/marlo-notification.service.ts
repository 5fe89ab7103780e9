import { inject, Injector, Service } from '@angular/core';
import { environment } from '../../../environments/environment';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { RegisterPushTokenStatusCode } from '../../infrastructure/enums/relay';
import { html } from '../../infrastructure/utils/html';
import { Push } from '../../platform/push';
import type { PushState, PushSubscription } from '../../platform/push-service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloRelayService } from '../relay/marlo-relay.service';

/** Turns push notifications on and off, and registers this device with the relay. */
@Service()
export class MarloNotificationService {
  private readonly identities = inject(MarloIdentityService);
  private readonly injector = inject(Injector);
  private readonly push = inject(Push);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);

  private setUp?: Promise<void>;
  /** The latest registration. The key consists of the user and the device. */
  private registration?: { readonly key: string; readonly hasSucceeded: Promise<boolean> };

  /**
   * Listens for notifications. Also registers the device if an older version of the app has turned them on, or if the
   * relay could not be told of this user yet: until then, it sends the previous user's notifications.
   */
  async start(): Promise<void> {
    await this.init();
    const identity = this.identities.identity();
    if (identity?.pushNotificationsEnabled) this.subscribe(true);
    else if (identity && !identity.pushToken) await this.registerIfSubscribed(await this.push.state());
  }

  /** Sets up the push service once. */
  private init(): Promise<void> {
    return (this.setUp ??= this.listen().catch(error => {
      this.setUp = undefined; // the next start-up tries again
      console.error('NOTIFICATION SVC: Push notifications could not be set up', error);
    }));
  }

  private async listen(): Promise<void> {
    const { NotificationHandler } = await import('./notification-handler');
    const handler = this.injector.get(NotificationHandler);
    await this.push.setUp(environment.pushApplicationId, {
      subscriptionChanged: (before, after) => {
        // The user may have allowed notifications in the system's settings.
        if (!before.isSubscribed) void this.registerIfSubscribed(after);
      },
      received: notification => handler.received(notification),
      tapped: (notification, buttonId) => handler.tapped(notification, buttonId),
    });
  }

  getPermissionState(): Promise<PushState> {
    return this.push.state();
  }

  /** Turns push notifications on, after asking for permission if necessary. Returns at once and shows errors later. */
  subscribe(suppressErrors = false): void {
    void this.turnOn(suppressErrors);
  }

  private async turnOn(suppressErrors: boolean): Promise<void> {
    this.registration = undefined;
    const subscriberId = await this.enable();
    if (subscriberId) await this.register(subscriberId, suppressErrors);
    else
      this.toasts.error(
        'An Error Occurred',
        html`Brimley couldn't sign you up for Push Notifications. <br /><br />
          You can try again by toggling the switch off and on.`,
      );
  }

  private async enable(): Promise<string | null> {
    try {
      await this.init();
      await this.push.enable();
      const { hasPermission, subscriberId } = await this.push.state();
      return hasPermission ? subscriberId : null;
    } catch (error) {
      console.error('NOTIFICATION SVC: Push notifications could not be turned on', error);
      return null;
    }
  }

  private async registerIfSubscribed({ isSubscribed, subscriberId }: PushSubscription): Promise<void> {
    if (isSubscribed && subscriberId) await this.register(subscriberId, true);
  }

  /**
   * Registers this device with the relay. When the user turns notifications on, this is called twice: directly, and by
   * the change of the subscription. The relay refuses duplicates, so the second call shares the first one's result.
   */
  private async register(subscriberId: string, suppressErrors: boolean): Promise<void> {
    const accessToken = this.identities.identity()?.accessToken;
    if (!accessToken) return;
    const key = `${accessToken} ${subscriberId}`;
    if (this.registration?.key !== key)
      this.registration = { key, hasSucceeded: this.reportPushUserIdToRelay(subscriberId, accessToken) };
    if ((await this.registration.hasSucceeded) || suppressErrors) return;
    this.toasts.error(
      'Something went wrong...',
      "Brimley couldn't sign you up for Push Notifications. You can try again by toggling the switch off and on",
    );
  }

  private async reportPushUserIdToRelay(subscriberId: string, accessToken: string): Promise<boolean> {
    try {
      const { StatusCode } = await this.relay.call<{ StatusCode: number }>(
        Endpoint.registerPushToken,
        { PushToken: subscriberId },
        { suppressErrors: true },
      );
      await this.identities.editIfStillSignedIn(accessToken, draft => void (draft.pushToken = subscriberId));
      return StatusCode === RegisterPushTokenStatusCode.success;
    } catch (error) {
      this.registration = undefined; // the next start-up tries again
      console.error('NOTIFICATION SVC: The relay could not be told of this device', error);
      return false;
    }
  }

  /**
   * Returns false if nobody is signed in. If the relay can't be informed, turns notifications off anyway, then rejects.
   */
  async unsubscribe(suppressErrors = false): Promise<boolean> {
    const accessToken = this.identities.identity()?.accessToken;
    if (!accessToken) return false;
    await this.push.disable();
    await this.identities.editIfStillSignedIn(accessToken, draft => void (draft.pushNotificationsEnabled = false));
    await this.relay.call(Endpoint.deregisterPushToken, {}, { suppressErrors });
    return true;
  }
}
