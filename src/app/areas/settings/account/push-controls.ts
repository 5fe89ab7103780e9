import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { RegisterPushTokenStatusCode } from '../../../infrastructure/enums/relay';
import { joinWhileBusy } from '../../../infrastructure/utils/concurrency';
import { html } from '../../../infrastructure/utils/html';
import { Network } from '../../../platform/network';
import { MarloNotificationService } from '../../../services/notifications/marlo-notification.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';

const tick = 100;
const ticksShown = 50;
const resultShown = 4000;

export interface TestResult {
  readonly message: string;
  readonly color: 'primary' | 'danger';
}

/** State and actions of the push notification settings. Lives as long as the settings page. */
@Service({ autoProvided: false })
export class PushControls {
  private readonly alerts = inject(MarloAlertService);
  private readonly network = inject(Network);
  private readonly notifications = inject(MarloNotificationService);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);

  private readonly permission = signal(false);
  readonly hasSystemPermission = this.permission.asReadonly();
  private readonly on = signal(false);
  readonly isOn = this.on.asReadonly();
  private readonly token = signal('');
  /** Identifies this device at the push service. Only its user may see it, so it is never logged. */
  readonly pushToken = this.token.asReadonly();

  readonly canSwitch = computed(() => this.permission() && this.network.isOnline());
  readonly canTest = computed(() => this.canSwitch() && this.on());

  private readonly ticksLeft = signal(0);
  readonly showsToken = computed(() => this.ticksLeft() > 0);
  readonly timeLeft = computed(() => this.ticksLeft() / ticksShown);
  private ticking?: ReturnType<typeof setInterval>;

  private readonly result = signal<TestResult | undefined>(undefined);
  readonly testResult = this.result.asReadonly();
  private hidingResult?: ReturnType<typeof setTimeout>;

  constructor() {
    void this.readState();
    inject(DestroyRef).onDestroy(() => clearInterval(this.ticking));
  }

  private async readState(): Promise<void> {
    const state = await this.notifications.getPermissionState().catch(this.toasts.reportError);
    if (!state) return;
    this.permission.set(state.hasPermission);
    this.on.set(state.isSubscribed);
    this.token.set(state.subscriberId ?? '');
  }

  /** Called once the switch has moved. Subscribes or unsubscribes if the user agrees, or else moves it back. */
  async toggle(isOn: boolean): Promise<void> {
    this.on.set(isOn);
    const state = await this.notifications.getPermissionState().catch(this.toasts.reportError);
    if (state && isOn !== state.isDisabled) return;
    const agrees = !!state && (await (isOn ? this.agreesToSubscribe() : this.agreesToUnsubscribe()));
    this.on.set(agrees ? isOn : !isOn); // the user may have moved it again before the question appeared
    if (!agrees) return;
    if (isOn) this.notifications.subscribe();
    else await this.notifications.unsubscribe().catch(this.toasts.reportError);
  }

  private agreesToSubscribe(): Promise<boolean> {
    return this.alerts.ask(
      ['Push Notifications', 'Privacy Notice'],
      html`By subscribing to push notifications you are agreeing to our <em>Privacy Policy</em>, as well as our
        partner's.<br />
        <br />
        Details can be found by closing this message and tapping
        <ion-icon name="information-circle-outline" aria-label="the information button"></ion-icon>`,
      'Subscribe...',
    );
  }

  private agreesToUnsubscribe(): Promise<boolean> {
    return this.alerts.ask(
      'Push Notifications',
      html`Are you sure you want to switch off Push Notifications? <br />
        <br />
        Please Note: You may receive notifications which have already been sent but have not yet been delivered.`,
      'Turn Off',
      'danger',
    );
  }

  async promptToken(): Promise<void> {
    if (this.showsToken()) return;
    const agrees = await this.alerts.ask(
      'Push Token',
      html`You should <strong>not</strong> share this token with anyone except Marlo support.<br /><br />Continue?`,
      'Show',
      'danger',
    );
    if (agrees) this.displayToken();
  }

  private displayToken(): void {
    clearInterval(this.ticking);
    this.ticksLeft.set(ticksShown);
    this.ticking = setInterval(() => {
      this.ticksLeft.update(ticks => ticks - 1);
      if (!this.showsToken()) clearInterval(this.ticking);
    }, tick);
  }

  readonly promptTest = joinWhileBusy(async () => {
    if (!(await this.network.isConnected())) {
      this.toasts.error('Device Offline', "Your device doesn't seem to be connected to the internet");
      return;
    }
    const includeButtons = await this.alerts.offer(
      'Include Actions?',
      html`Some notifications are <em>actionable</em> and will include option buttons. <br /><br />
        Others are <em>informational</em> and will be a short, simple message. <br /><br />
        Which would you like to ask the server to send an example of?`,
      [
        { value: false, text: 'Informational' },
        { value: true, text: 'Actionable' },
      ],
    );
    if (includeButtons !== undefined) this.showResult(await this.sendTest(includeButtons));
  });

  /** Whether the relay has sent a notification to this device. */
  private async sendTest(includeButtons: boolean): Promise<boolean> {
    try {
      const { StatusCode: status } = await this.relay.call<{ StatusCode: number | null }>(
        Endpoint.sendTestNotification,
        includeButtons ? { includeButtons } : {},
      );
      return status == null || status === RegisterPushTokenStatusCode.success;
    } catch (error) {
      this.toasts.reportError(error);
      return false;
    }
  }

  private showResult(wasSent: boolean): void {
    this.result.set(
      wasSent
        ? { message: 'Test Sent. You should see a notification shortly.', color: 'primary' }
        : { message: "Couldn't send test. Try toggling the switch off and on again.", color: 'danger' },
    );
    clearTimeout(this.hidingResult);
    this.hidingResult = setTimeout(() => this.result.set(undefined), resultShown);
  }
}
