import { uuid } from '../infrastructure/utils/uuid';
import type { PushListener, PushNotification, PushService, PushState } from './push-service';

/** What the event stream carries. */
interface PushEvent {
  notification: PushNotification;
  buttonId?: string;
}

const idKey = 'push-subscriber';
const enabledKey = 'push-enabled';

export function listenToPracticePush(listener: PushListener): PushService | undefined {
  return new PracticePush(listener);
}

/** Push notifications in a browser: an event stream from the practice back office, open while they are turned on. */
class PracticePush implements PushService {
  private stream?: EventSource;

  constructor(private readonly listener: PushListener) {
    if (this.isEnabled) this.listen();
  }

  async enable(): Promise<void> {
    if (this.isEnabled) return;
    const before = await this.state();
    localStorage.setItem(idKey, before.subscriberId ?? uuid());
    localStorage.setItem(enabledKey, 'yes');
    this.listen();
    this.listener.subscriptionChanged(before, await this.state());
  }

  async disable(): Promise<void> {
    const before = await this.state();
    localStorage.removeItem(enabledKey);
    this.stream?.close();
    this.listener.subscriptionChanged(before, await this.state());
  }

  state(): Promise<PushState> {
    const { isEnabled } = this;
    const subscriberId = localStorage.getItem(idKey);
    return Promise.resolve({ hasPermission: true, isDisabled: !isEnabled, isSubscribed: isEnabled, subscriberId });
  }

  private get isEnabled(): boolean {
    return localStorage.getItem(enabledKey) !== null;
  }

  private listen(): void {
    this.stream = new EventSource(`/push/${localStorage.getItem(idKey)}`);
    const read = (event: Event) => JSON.parse((event as MessageEvent<string>).data) as PushEvent;
    this.stream.addEventListener('received', event => this.listener.received(read(event).notification));
    this.stream.addEventListener('tapped', event => {
      const { notification, buttonId } = read(event);
      this.listener.tapped(notification, buttonId);
    });
  }
}
