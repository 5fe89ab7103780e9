import type { PushListener, PushService } from './push-service';

/** Replaces `practice-push.ts` in a release, which has no practice back office to listen to. */
export const listenToPracticePush: (listener: PushListener) => PushService | undefined = () => undefined;
