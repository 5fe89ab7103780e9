import type { ServerResponse } from 'node:http';
import type { PushNotification } from '../src/app/platform/push-service.ts';

interface Installation {
  /** Open while the app is. */
  stream?: ServerResponse;
  /** What was tapped while the app was closed, which starts it. */
  waiting: string[];
}

/**
 * Plays the push service for browsers, each of which listens under its subscriber's id. Without an id, a notification goes
 * to all of them.
 */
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

  /** How many apps are open and hear what is sent. */
  get listeners(): number {
    return [...this.installations.values()].filter(({ stream }) => stream).length;
  }

  /** Arrives while the app is open; a closed app hears nothing of it, since the phone itself would show it. */
  send(notification: PushNotification, subscriberId?: string): void {
    for (const { stream } of this.find(subscriberId)) stream?.write(event('received', { notification }));
  }

  /** The user taps on it, or on one of its buttons. */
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
