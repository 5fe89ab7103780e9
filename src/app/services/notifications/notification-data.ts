import type { PushNotification } from '../../platform/push-service';

/** What a notification is about. The relay sends ids as strings. */
export type NotificationData = NonNullable<PushNotification['additionalData']>;

export function textIn(data: NotificationData | undefined, name: string): string {
  const value = data?.[name];
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
}

/** Null if the value is not an id. */
export function idIn(data: NotificationData, name: string): number | null {
  const text = textIn(data, name);
  return /^\d+$/.test(text) ? Number(text) : null;
}
