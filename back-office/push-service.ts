import type { ServerResponse } from 'node:http';
import type { PushNotification } from '../src/app/platform/push-service.ts';

interface Installation {
  /** The connection to the app, while it is open. */
  stream?: ServerResponse;
  /** Taps on notifications while the app was closed, delivered when it starts. */
  waiting: string[];
}

/** Simulates the push service for browsers. A notification without a subscriber's id goes to all of them. */
export class PushService {
  private readonly installations = new Map<string, Installation>();

  listen(subscriberId: string, response: ServerResponse): void {
    const installation = this.installations.get(subscriberId) ?? { waiting: [] };
    this.installations.set(subscriberId, installation);
    installation.stream = response;
    response.on('close', () => {
      if (installation.stream === response) delete installation.stream;
    });
    response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' });
    response.write(`:\n\n${installation.waiting.splice(0).join('')}`);
  }

  /** The number of open apps that are connected. */
  get listeners(): number {
    return [...this.installations.values()].filter(({ stream }) => stream).length;
  }

  /** Delivers to open apps only. For a closed one, the phone itself would show the notification. */
  send(notification: PushNotification, subscriberId?: string): void {
    for (const { stream } of this.find(subscriberId)) stream?.write(event('received', { notification }));
  }

  /** The user taps the notification or one of its buttons. */
  tap(notification: PushNotification, buttonId?: string): void {
    const tapped = event('tapped', { notification, buttonId });
    for (const { stream, waiting } of this.find()) {
      if (stream) stream.write(tapped);
      else waiting.push(tapped);
    }
  }

  private find(subscriberId?: string): Installation[] {
    if (subscriberId === undefined) return [...this.installations.values()];
    return [this.installations.get(subscriberId) ?? []].flat();
  }
}

function event(name: string, data: object): string {
  return `event: ${name}\ndata: ${JSON.stringify(data)}\n\n`;
}
